/*
 * Takes feedback in two steps and hands it to the staff. The text comes first and creates a row
 * without pictures, whose id is the answer. Each picture then names that id and is appended to the
 * row. The staff page through the rows and delete them along with their pictures.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { longest, most } from '../../src/agreed/limits.ts'
import { Refusal } from '../call.ts'
import { day, timeText } from '../clock.ts'
import { checkPace } from '../entries/checkPace.ts'
import { sentAgain } from '../entries/sentAgain.ts'
import { discard } from '../files/discard.ts'
import type { LocalServer } from '../LocalServer.ts'
import { mostAtOnce, pageOf } from '../paging.ts'

/** What users tell the service, with pictures, and what its staff reads. */
export function feedbackArea(server: LocalServer) {
  const { store, ids, clock, uploads, relations } = server
  const { feedbacks } = store.tables

  server.on('POST', '/main/feedback/', 'user', (call) => {
    const { username } = call.me
    const kind = call.text('appeal_choose', 1)
    if (!/^[1-4]$/.test(kind)) throw new Refusal(Answer.unfit, 'appeal_choose 无效')
    const text = call.typedText('appeal_text', longest.statement)
    const contact = call.text('appeal_mobile', longest.feedbackContact)
    // A repeat gets the id of the earlier row, so pictures sent after it still land on the same
    // feedback. It is looked up before the pace check, so a retry is not held back by its own
    // first attempt.
    const earlier = sentAgain(server, relations.feedbacksBy(username), {
      at: (one) => one.at,
      isSame: (one) => one.kind === kind && one.text === text && one.contact === contact,
    })
    if (earlier) return earlier.id
    checkPace(server, username, 'feedbacks')
    return feedbacks.put({ id: ids.next('f'), username, kind, text, contact, at: clock.now(), pictures: [] }).id
  })

  server.on('POST', '/main/feedback_img/', 'user', (call) =>
    uploads.take(
      call,
      'image',
      () => {
        const feedback = feedbacks.get(call.text('feedback_id'))
        // An unknown id and another user's feedback get the same answer, since a missing row has
        // the username `undefined`.
        if (feedback?.username !== call.me.username) throw new Refusal(Answer.gone, '反馈不存在')
        // Pictures may follow for one day after the text, the last millisecond included.
        if (clock.now() - feedback.at > day) throw new Refusal(Answer.notAllowed, '反馈已提交')
        const { pictures } = feedback
        return {
          held: pictures,
          add(picture) {
            if (pictures.length >= most.pictures) throw new Refusal(Answer.notAllowed, `最多 ${most.pictures} 张`)
            // Puts a copy with the new picture at the end, so the pictures keep the order in which
            // they were added.
            feedbacks.put({ ...feedback, pictures: [...pictures, picture] })
          },
        }
      },
      most.pictures,
    ),
  )

  server.on('GET', '/main/feedback/', 'staff', (call) => {
    // The staff may keep more than fit into one answer: leave out the oldest.
    const oldestFirst = feedbacks.all().sort((one, other) => one.at - other.at)
    // A negative start counts from the end: with three rows too many, the three oldest drop out
    // and the rest stay oldest first. With fewer rows than the limit, all remain.
    return pageOf(call, oldestFirst.slice(-mostAtOnce)).map(({ id, username, kind, text, contact, at, pictures }) => ({
      feedback_id: id,
      appeal_username: username,
      appeal_choose: kind,
      appeal_text: text,
      appeal_mobile: contact,
      appeal_tm: timeText(at),
      imgs: pictures.map(({ url }) => url),
    }))
  })

  server.on('DELETE', '/main/feedback/', 'staff', (call) => {
    const feedback = feedbacks.get(call.text('feedback_id'))
    // Deleting what is already gone counts as done, so a repeated request does not fail.
    if (!feedback) return
    store.inOneGo(() => {
      feedbacks.remove(feedback.id)
      discard(server, feedback.pictures)
    })
  })
}
