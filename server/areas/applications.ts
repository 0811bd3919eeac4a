import { ApplicationStatus } from '../../src/agreed/ApplicationStatus.ts'
import { Answer } from '../../src/agreed/answers.ts'
import { appliedWorks, longest } from '../../src/agreed/limits.ts'
import { Refusal } from '../call.ts'
import { minute, timeText } from '../clock.ts'
import { discard } from '../files/discard.ts'
import type { LocalServer } from '../LocalServer.ts'
import { changeProfile } from '../people/changeProfile.ts'
import { decideByRequest } from '../people/decideApplication.ts'
import { applicationDraftId, giveUpApplication } from '../people/giveUpApplication.ts'
import type { Account, Application } from '../tables/people.ts'

/** Two sides of the identity card, and works. */
const fewestPictures = 2 + appliedWorks.fewest
const mostPictures = 2 + appliedWorks.most
/** After so long without a new photo, an application counts as abandoned, and another device may apply. */
const busyTime = 5 * minute

/** Avatars, and applications to become a photographer. */
export function applicationsArea(server: LocalServer) {
  const { store, clock, uploads, relations, sessions } = server
  const { accounts, applications, drafts, looseUploads } = store.tables

  server.on('POST', '/usr/up_photo/', 'user', async (call) => {
    const owner = call.me.username
    const photo = await uploads.take(call, 'images', () => {
      server.lateRequests.refuse(call, 'avatar')
      return {
        held: relations.looseUploadsOf(owner).filter((upload) => upload.isNamed),
        add: (picture) => void looseUploads.put({ ...picture, owner, isNamed: true }),
      }
    })
    // Read it again: another request may have changed the account during the upload.
    const account = accounts.get(owner) ?? call.me
    store.inOneGo(() => {
      accounts.put({ ...account, photo })
      discard(server, [{ url: account.photo }])
    })
    return photo
  })

  /** Also checked for each photo, so that the first one is refused already, not only the form after the last. */
  const checkMayApply = ({ username, isPhotographer }: Account) => {
    if (isPhotographer || applications.get(username)?.status === ApplicationStatus.waiting)
      throw new Refusal(Answer.notAllowed, '已认证或正在审核')
  }

  /** Only their order tells the photos apart: the identity card comes first. So those of an aborted attempt must go. */
  server.on('POST', '/usr/check/', 'user', (call) => {
    const id = applicationDraftId(call.me.username)
    const task = call.uploadTask
    const session = sessions.idOf(call.request)
    return uploads.take(call, 'image', () => {
      checkMayApply(accounts.get(call.me.username) ?? call.me)
      const earlier = drafts.get(id)
      if (task && earlier?.task === task && !earlier.session) throw new Refusal(Answer.notAllowed, '申请已取消')
      // Refuse a second device while one is sending, or they would delete each other's photos. An ended session does not count:
      // it may be this very device, signed in again.
      const isOther = earlier?.session !== session && store.tables.sessions.has(earlier?.session ?? '')
      if (earlier && isOther && clock.now() - earlier.changedAt < busyTime)
        throw new Refusal(Answer.notAllowed, '另一台设备正在提交申请')
      const pictures = earlier?.task === task ? earlier.pictures : []
      const place = call.optionalNumber('place')
      return {
        // A user may choose one photo for two places, so it counts as a retry only at the same place.
        held: place === undefined ? pictures : pictures.slice(place, place + 1),
        add(picture) {
          if (pictures.length >= mostPictures) throw new Refusal(Answer.notAllowed, `最多 ${mostPictures} 张`)
          const draft = { id, kind: 'application', owner: call.me.username, task, session } as const
          store.inOneGo(() => {
            drafts.put({ ...draft, changedAt: clock.now(), pictures: [...pictures, picture] })
            if (earlier && earlier.task !== task) discard(server, earlier.pictures)
          })
        },
      }
    })
  })

  /** The user has cancelled the upload `upload_task`. */
  server.on('DELETE', '/usr/check/', 'user', (call) =>
    giveUpApplication(server, { owner: call.me.username, task: call.text('upload_task') }),
  )

  server.on('POST', '/usr/identify/', 'user', (call) => {
    const { username } = call.me
    // Changes of the profile come by the same path.
    if (!call.has('homepage')) return changeProfile(server, call)
    const draft = drafts.get(applicationDraftId(username))
    const last = applications.get(username)
    const task = call.uploadTask
    // A retry after a lost answer. The staff may have decided already.
    if (!draft && task && last?.task === task) return
    checkMayApply(call.me)
    if (draft?.task !== task || draft.pictures.length < fewestPictures)
      throw new Refusal(Answer.unfitPicture, '照片不足')
    const text = (key: string) => call.optionalText(key, longest.application) ?? ''
    store.inOneGo(() => {
      applications.put({
        username,
        status: ApplicationStatus.waiting,
        sentAt: clock.now(),
        realName: text('real_name'),
        address: text('address'),
        email: text('email'),
        birth: text('birth'),
        gender: text('gender'),
        homepage: text('homepage'),
        pictures: draft.pictures,
        failText: '',
        task: draft.task ?? '',
      })
      drafts.remove(draft.id)
      discard(server, last?.pictures ?? [])
    })
  })

  server.on('GET', '/usr/auth_camerist_status/', 'user', (call) => {
    const { username, isPhotographer, birth, gender } = call.me
    const application = applications.get(username)
    return {
      status: isPhotographer ? ApplicationStatus.approved : (application?.status ?? ApplicationStatus.none),
      birth: application?.birth || birth,
      gender: application?.gender || gender,
      register_begin_tm: application ? timeText(application.sentAt) : '',
      fail_text: application?.failText ?? '',
    }
  })

  server.on('GET', '/usr/official_register_camerist/', 'staff', () =>
    applications
      .all()
      .filter(({ status }) => status === ApplicationStatus.waiting)
      .sort((one, other) => one.sentAt - other.sentAt)
      .map(applicationRecord),
  )

  server.on('POST', '/usr/official_register_camerist/', 'staff', (call) => decideByRequest(server, call))

  function applicationRecord(application: Application) {
    const { username, realName, gender, birth, address, homepage, sentAt, pictures } = application
    const account = accounts.get(username)
    const addresses = pictures.map(({ url }) => url)
    return {
      ...{ username, nickname: account?.nickname ?? '', photo: account?.photo ?? '', real_name: realName },
      ...{ gender, birth, phone: account?.mobile ?? '', address, wechat: account?.wechat ?? '', homepage },
      register_begin_tm: timeText(sentAt),
      imgs: addresses,
      idcards: addresses.slice(0, 2),
    }
  }
}
