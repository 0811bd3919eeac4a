/*
 * Checks the cards that `forwardCard` writes, mostly by reading them back with `ForwardNotice`, so
 * that writer and reader are tested together. The last cases test the reader alone, with
 * hand-written map text.
 */
import { expect, it } from 'vitest'
import { ForwardNotice } from '@/im/database/ForwardNotice'
import { AppGlobals } from '@/models/AppGlobals'
import { CircleItem } from '@/models/entries/CircleItem'
import { readFeedEntry } from '@/models/entries/readFeedEntry'
import { UserProfile } from '@/models/UserProfile'
import { forwardCard } from './forwardCard'
import { SeriesShareContent } from './SeriesShareContent'

/**
 * Holds a comma and a colon, each with a space after it: the same signs that separate the entries
 * and the keys of map text.
 */
const title = '杭州, 西湖: 日系, 胶片'
const imgs = [{ img_url: 'files/a.jpg', width: 3, height: 4 }]
const feedEntry = (type: string, values: object) => readFeedEntry({ type, title, imgs, username: '201', ...values })

// The expected values are strings even where the card was given a number, such as '0' for
// `forward_type`, because they have been through text.
it.each([
  ['a work', feedEntry('1', { works_id: 'w1', tags: [] }), { nid: 'w1', nid_type: '1', forward_type: '0' }],
  ['an article', feedEntry('3', { article_id: 'a1' }), { nid: 'a1', nid_type: '3' }],
  ['a story', feedEntry('4', { story_id: 'y1', site: '断桥' }), { nid: 'y1', nid_type: '4', from_address: '断桥' }],
  ['a series of a feed', feedEntry('5', { spu_id: 's1' }), { nid: 's1', nid_type: '5' }],
  [
    'a series from its page',
    SeriesShareContent.from({ title, spu_id: 's1' }, { username: '201' }, CircleItem.fromJson({ imgs }).imgs as never),
    { nid: 's1', nid_type: '5' },
  ],
])('writes the card of %s, whatever signs its title has', (_, record, values) => {
  const card = ForwardNotice.fromMapText(forwardCard(record))
  expect(card).toMatchObject({ username: '201', img: 'files/a.jpg', ...values })
  // The title may come back with no-break spaces in place of plain ones, so these are turned back
  // before comparing.
  expect(card.title?.replaceAll('\u00a0', ' ')).toBe(title)
})

it('invites to a circle in the name of the user who forwards it', () => {
  // The card of a circle takes its person from this global, not from the circle. Photo and place
  // are unset here, and the circle has no pictures, so the text below lacks all three.
  AppGlobals.currentUser = UserProfile.of({ username: '301', nickname: '小鱼' })
  const card = forwardCard(CircleItem.fromJson({ circle_id: 'c1', circle_name: '海边', imgs: [] }))
  expect(card).toBe('{username: 301, nid: c1, nid_type: 6, title: 我在「海边」星球，邀您加入!, nickname: 小鱼}')
})

it.each([
  'http://a.example/1.jpg',
  'HTTPS://a.example/2.jpg',
  '//a.example/3.jpg',
  'works/up_series/?spu_id=s1107&x=',
  'files/../works/up_series/?spu_id=s1107&x=.jpg',
  'files/%2e%2e/usr/pickup_sms',
])('accepts only the server’s own files as pictures, not %s', (address) => {
  // The same address stands in three fields, which shows that the pictures are dropped while a
  // title may hold any text.
  const card = ForwardNotice.fromMapText(`{nid: w1, title: ${address}, img: ${address}, photo: ${address}}`)
  expect({ ...card }).toEqual({ nid: 'w1', title: address })
})
