import { ApplicationStatus } from '../../src/agreed/ApplicationStatus.ts'
import { Answer } from '../../src/agreed/answers.ts'
import { longest } from '../../src/agreed/limits.ts'
import { officialNotices } from '../../src/agreed/officialNotices.ts'
import { type Call, Refusal } from '../call.ts'
import type { Notices } from '../chat/notices.ts'
import { timeText } from '../clock.ts'
import { discard } from '../files/discard.ts'
import type { Ground } from '../ground.ts'
import type { Application } from '../tables/people.ts'

/**
 * Approves or refuses an application, as a request of the staff says. It names the application by its time: the user may have sent a newer
 * one.
 */
export function decideByRequest(server: Ground & { notices: Notices }, call: Call) {
  const application = server.store.tables.applications.get(call.text('camerist_id'))
  const meant = call.optionalText('register_begin_tm') ?? ''
  const isMeant = application && (meant === '' || meant === timeText(application.sentAt))
  if (!isMeant) throw new Refusal(Answer.outdated, '该申请已处理')
  const isApproved = call.flag('agree')
  decideApplication(server, application, isApproved ? undefined : call.typedText('fail_text', longest.text))
}

/** Decides on an application to be a photographer. With `failText`, the reason, it is refused. */
function decideApplication(server: Ground & { notices: Notices }, application: Application, failText?: string) {
  const { store, clock, notices } = server
  const { accounts, applications } = store.tables
  const { username, realName, address, email, birth, gender } = application
  const cardPictures = application.pictures.slice(0, 2)
  const isApproved = failText === undefined
  store.inOneGo(() => {
    const account = accounts.get(username)
    const present = applications.get(username)
    if (!account || present?.status !== ApplicationStatus.waiting || present.sentAt !== application.sentAt) {
      throw new Refusal(Answer.outdated, '该申请已处理')
    }
    const pictures = present.pictures.slice(cardPictures.length)
    const status = isApproved ? ApplicationStatus.approved : ApplicationStatus.refused
    applications.put({ ...present, pictures, status, failText: failText ?? '' })
    if (isApproved) {
      const own = { realName, location: address, email, birth, gender }
      const given = Object.fromEntries(Object.entries(own).filter(([, value]) => value !== ''))
      accounts.put({ ...account, ...given, isPhotographer: true, certifiedAt: clock.now() })
    }
    const tm = timeText(clock.now())
    const type = isApproved ? officialNotices.certified : officialNotices.notCertified
    notices.tell(username, 'system', { type, content: failText ?? '', tm })
    // The pictures of the identity card are no longer needed.
    discard(server, cardPictures)
  })
}
