/*
 * Checks the title and description that `shareContent` writes for each kind of record. Every
 * record goes through twice, once for a chat and once for the moments, and both results are
 * compared with the pairs in the table.
 */
import { beforeEach, expect, it } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { CircleItem } from '@/models/entries/CircleItem'
import { readFeedEntry } from '@/models/entries/readFeedEntry'
import { UserProfile } from '@/models/UserProfile'
import { QVSharePlatform } from '@/platform/wechatSdk'
import { SeriesShareContent } from './SeriesShareContent'
import { InvitationShareInfo, type Shareable, shareContent } from './shareContent'

const me = '201'

// The signed-in user decides whether a series or a profile counts as one's own, and with that its
// texts.
beforeEach(() => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
})

/**
 * Owned by 301, not by the signed-in 201. For feed entries this makes no difference: the series of
 * a feed below keeps its plain title, while another's `SeriesShareContent` gets the discount.
 */
const entry = (type: string, values: object) => readFeedEntry({ type, title: '五月', username: '301', ...values })
/**
 * The share kind is put on after reading; without an argument it is undefined, which gives the
 * ordinary texts.
 */
const work = (shareKind?: 'recommended') => Object.assign(entry('1', { text: '断桥', tags: [] }), { shareKind })
/**
 * The content is expected in a chat, the price in the moments, as 899元.
 */
const story = entry('4', { content: '不笑', max_price: '899' })
/**
 * The first part of the body has only a subtitle; the summary is expected to come from the content
 * of the second.
 */
const article = entry('3', { body: '[{"subtitle":"一"},{"content":"先想清楚"}]' })
const series = (username: string) =>
  Object.assign(new SeriesShareContent(), { title: '西湖', description: ' 日系', username })
const user = (username: string) => UserProfile.of({ username, nickname: '林见鹿' })
/**
 * Tab 0 invites photographers, 1 friends. The code K7 ends the offer in both.
 */
const invitation = (tab: number) => InvitationShareInfo.of({ tab, code: 'K7' })
const circle = CircleItem.of({ circle_name: '日系' })

const discount = '通过此链接预约优惠3%'
const joinUs = '我在「日系」星球，邀您加入!'

it.each<[name: string, record: Shareable, chat: [string, string], moments: [string, string?]]>([
  ['a work', work(), ['五月', '断桥'], ['五月']],
  ['a work with a discount', work('recommended'), [discount, '五月'], [discount, '五月']],
  ['a story', story, ['五月', '不笑'], ['五月', '899元']],
  ['an article', article, ['五月', '先想清楚'], ['五月', '先想清楚']],
  ['a series of a feed', entry('5', { text: '三小时' }), ['五月', '三小时'], ['五月']],
  ['an own series', series(me), ['西湖', ' 日系'], ['西湖']],
  ["another's series", series('301'), [discount, '西湖\n 日系'], ['西湖']],
  ['a circle', circle, ['日系', joinUs], [joinUs]],
  [
    'oneself',
    user(me),
    ['林见鹿的摄影主页', '我是Quovix签约摄影师\n欢迎来这里找我预约！'],
    ['我在Quovix接单，欢迎预约~'],
  ],
  ['another user', user('301'), ['林见鹿的摄影主页', 'Quovix-超人气摄影师预约'], ['我在Quovix接单，欢迎预约~']],
  [
    'an invitation of photographers',
    invitation(0),
    ['我在Quovix接单，你来了吗？', '凭邀请码注册永久免年费：K7'],
    ['Quovix-全球严选超人气摄影种、拔草平台，邀您入驻！凭邀请码注册永久免年费：K7'],
  ],
  [
    'an invitation of friends',
    invitation(1),
    ['我在Quovix预约网红摄影师', '凭邀请码注册返现3%：K7'],
    ['Quovix-全球严选网红摄影师种、拔草平台，等你来约！凭邀请码注册返现3%：K7'],
  ],
])('writes the texts for %s, for a chat and for the moments', (_, record, ...expected) => {
  const texts = [QVSharePlatform.WX_SESSION, QVSharePlatform.WX_TIMELINE].map((platform) => {
    const { title, description } = shareContent(record, platform)
    // A missing description gives a list of one, so the table tells it apart from an empty one.
    return description === undefined ? [title] : [title, description]
  })
  expect(texts).toEqual(expected)
})
