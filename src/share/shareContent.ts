import { codeText, invitationTexts } from '@/agreed/campaigns'
import { linkKinds } from '@/agreed/linkKinds'
import { moneyText } from '@/core/moneyText'
import { AppGlobals } from '@/models/AppGlobals'
import { integer, recordOf, text } from '@/models/decodeRecord'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { CameristSummary } from '@/models/entries/CameristSummary'
import { CircleItem } from '@/models/entries/CircleItem'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { SeriesDetail } from '@/models/series/SeriesDetail'
import { UserProfile } from '@/models/UserProfile'
import { ServerConfig } from '@/net/ServerConfig'
import { QVSharePlatform } from '@/platform/wechatSdk'
import { networkImageAddress, QVImageType } from '@/ui/visual/NetworkImageView'
import type { Forwardable } from './forwardCard'
import { SeriesShareContent } from './SeriesShareContent'

/** An invitation to join, in the name of the signed-in user. */
export class InvitationShareInfo extends recordOf({
  /** The invitation code of the tab. */
  code: text,
  username: text,
  nickname: text,
  photo: text,
  title: text,
  cover: text,
  /** The number of the activity. */
  num: text,
  /** 0 invites photographers, 1 friends. */
  tab: integer,
}) {}

export type Shareable = Forwardable | UserProfile | CameristSummary | InvitationShareInfo

/** Whether a record is shared as a direct sale, which brings its photographer the whole price. */
export const isDirectSale = (record: Shareable) => 'shareKind' in record && record.shareKind === 'directSale'

/** The address of a record's picture; empty without one. */
export function imageOf(record: Shareable): string {
  if (record instanceof InvitationShareInfo) return record.cover ?? ''
  if (record instanceof UserProfile) return record.photo_url ?? ''
  if (record instanceof ArticleItem) return ''
  const [first] = record instanceof SeriesShareContent ? record.images : (record.imgs ?? [])
  return first?.img_url ?? ''
}

/** The owner, the kind and the id of a record, as its link holds them: `DeepLinkHandler` reads them back. */
function objectOf(record: Shareable): [owner: string | undefined, kind: string, id?: string] {
  const { directSale, circle, invitation, person, series } = linkKinds
  if (record instanceof CircleItem) return ['', circle, record.circle_id]
  if (record instanceof InvitationShareInfo) return [record.username, invitation, record.num]
  if (record instanceof CameristSummary) return [record.username, person]
  if (record instanceof UserProfile) return [record.username, isDirectSale(record) ? directSale : person]
  if (record instanceof SeriesShareContent) {
    return [record.username, isDirectSale(record) ? directSale : series, record.spuId]
  }
  const { username, type = '', id } = record
  return [username, record instanceof WorksItem ? kindOfWork(record) : type, id]
}

function kindOfWork({ works_type, shareKind }: WorksItem) {
  const { work, guestPiece, recommendedWork, recommendedGuestPiece } = linkKinds
  if (works_type === '1') return shareKind === 'recommended' ? recommendedGuestPiece : guestPiece
  return shareKind === 'recommended' ? recommendedWork : work
}

/** The link that leads to a record, and tells who has shared it. */
export function shareLink(record: Shareable): string {
  const [c = '', t, d = ''] = objectOf(record)
  const query = new URLSearchParams({ u: AppGlobals.currentUser?.username ?? '', c, t, d })
  return `${ServerConfig.baseUrl}/web/share/?${query}`
}

interface ShareTexts {
  title: string
  description?: string
}

/** A link, with the texts and the picture that WeChat shows for it in a chat or in the moments. */
export interface ShareContent extends ShareTexts {
  web_url: string
  image_url?: string
}

/** For links that give both sides money back. */
const discount = '通过此链接预约优惠3%'
const photographers = 'Quovix-超人气摄影师预约'

const lines = (...texts: (string | undefined)[]) => texts.filter(Boolean).join('\n')

function textsOf(record: Shareable, isForAll: boolean): ShareTexts {
  const isOwn = 'username' in record && record.username === AppGlobals.currentUser?.username
  if (record instanceof InvitationShareInfo) return textsOfInvitation(record, isForAll)
  if (record instanceof CameristSummary) {
    if (isForAll) return { title: '我在Quovix接单，欢迎预约~' }
    return { title: '我在Quovix，你来了吗？', description: photographers }
  }
  if (record instanceof UserProfile) {
    if (isForAll) return { title: '我在Quovix接单，欢迎预约~' }
    const welcome = isOwn ? '我是Quovix签约摄影师\n欢迎来这里找我预约！' : photographers
    return { title: `${record.nickname ?? ''}的摄影主页`, description: welcome }
  }
  if (record instanceof CircleItem) {
    const { circle_name = '', invitation } = record
    return isForAll ? { title: invitation } : { title: circle_name, description: invitation }
  }
  const { title = '' } = record
  if (record instanceof StoryItem) {
    const price = record.max_price && `${moneyText(record.max_price)}元`
    return { title, description: isForAll ? price : record.content }
  }
  if (record instanceof ArticleItem) return { title, description: record.summary }
  if (record instanceof WorksItem && record.shareKind === 'recommended') return { title: discount, description: title }
  if (isForAll) return { title }
  if (record instanceof WorksItem || record instanceof SeriesDetail) return { title, description: record.text }
  if (!(record instanceof SeriesShareContent)) return { title }
  const { description } = record
  return isOwn ? { title, description } : { title: discount, description: lines(title, description) }
}

function textsOfInvitation({ tab, code = '' }: InvitationShareInfo, isForAll: boolean): ShareTexts {
  const isForPhotographers = tab === 0
  const { title, offer } = isForPhotographers ? invitationTexts.photographers : invitationTexts.friends
  const description = codeText(offer, code)
  if (!isForAll) return { title, description }
  const platform = isForPhotographers
    ? 'Quovix-全球严选超人气摄影种、拔草平台，邀您入驻！'
    : 'Quovix-全球严选网红摄影师种、拔草平台，等你来约！'
  return { title: platform + description }
}

/** What WeChat shows of a record. In the moments most kinds have a title only. */
export function shareContent(record: Shareable, platform: QVSharePlatform): ShareContent {
  const picture = imageOf(record)
  return {
    web_url: shareLink(record),
    ...(picture && { image_url: networkImageAddress(picture, QVImageType.photo_wall_400) }),
    ...textsOf(record, platform === QVSharePlatform.WX_TIMELINE),
  }
}
