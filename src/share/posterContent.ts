import { decimalText } from '@/core/decimalText'
import { AppGlobals } from '@/models/AppGlobals'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { CameristSummary } from '@/models/entries/CameristSummary'
import { CircleItem } from '@/models/entries/CircleItem'
import { UserProfile } from '@/models/UserProfile'
import { AppImages } from '@/ui/AppImages'
import { SeriesShareContent } from './SeriesShareContent'
import { InvitationShareInfo, imageOf, isDirectSale, type Shareable } from './shareContent'

/** The texts and pictures on the poster of a record. */
export interface PosterContent {
  /** The avatar of the author or, for a circle, of the user who shares it. */
  photo?: string
  nickname?: string
  picture?: string
  /** A picture of the app itself, in place of one that is missing. */
  standIn?: string
  title?: string
  subtitle?: string
  /** For the poster of a user: the texts are centred, and the avatar is on the edge of the picture. */
  isPerson?: boolean
  invitationCode?: string
}

const from = (place = '') => `来自${place}`

function fansText(count: string | undefined) {
  const fans = /^\d+$/.test(count ?? '') ? Number(count) : 0
  return fans < 1000 ? String(fans) : `${(fans / 1000).toFixed(3)}k`
}

function ratingOf({ score, fans_cnt }: Pick<CameristSummary, 'fans_cnt'> & { score?: string | number }) {
  const grade = typeof score === 'number' ? decimalText(score) : score
  return `综合评分 ${grade ?? ''}     粉丝 ${fansText(fans_cnt)}`
}

export function posterContent(record: Shareable): PosterContent {
  const picture = imageOf(record)
  if (record instanceof InvitationShareInfo) {
    const { photo, nickname, title, code } = record
    return { photo, nickname, picture, subtitle: title, invitationCode: code, isPerson: true }
  }
  if (record instanceof UserProfile) {
    const { photo_url: photo, nickname } = record
    const subtitle = isDirectSale(record) ? '我是Quovix签约摄影师\n欢迎来约~' : ratingOf(record)
    return { photo, nickname, subtitle, isPerson: true }
  }
  if (record instanceof CircleItem) {
    const { photo_url, nickname, location } = AppGlobals.currentUser ?? {}
    const title = record.invitation
    return { photo: photo_url, nickname, picture, standIn: AppImages.starBackground, title, subtitle: from(location) }
  }
  const { photo, nickname } = record
  if (record instanceof CameristSummary) {
    return { photo, nickname, picture, subtitle: ratingOf(record), isPerson: true }
  }
  const { title, place } = record
  const shown = record instanceof ArticleItem ? record.firstPicture?.img_url : picture
  const subtitle = record instanceof SeriesShareContent ? ` ${from(place)}` : from(place)
  return { photo, nickname, picture: shown, title, subtitle }
}
