/*
 * Checks the table of evaluation kinds without rendering anything: which missing part is asked for
 * first, and which fields each request carries.
 */
import { expect, it } from 'vitest'
import { StaffCandidate } from '@/models/StaffCandidate'
import { PublishExtras } from '@/publish/PublishExtras'
import { EvaluationForm } from './EvaluationForm'
import { type EvaluationKindName, evaluationKinds, missingIn } from './evaluationKinds'

const photos = { chosen: ['files/1.jpg'] }
const words = { content: '那天有风', title: '西湖边' }

// Each row gives a kind, the filled parts and the expected question; `undefined` means complete.
// The rows of one kind add part after part, so they also fix the order of the questions.
it.each<[EvaluationKindName, Partial<EvaluationForm>, string | undefined]>([
  ['ofCustomer', {}, '请输入文字'],
  ['ofCustomer', { content: '那天有风' }, '请输入评价标题'],
  ['ofCustomer', words, '最少选择一张图片'],
  ['ofCustomer', { ...words, ...photos }, undefined],
  ['ofPhotographer', {}, '请输入文字'],
  ['ofPhotographer', { content: '很自在的客人' }, undefined],
  ['guestPiece', words, '最少选择一张图片'],
  ['story', { content: '那天有风', ...photos }, '请输入评价标题'],
])('%s with %j still lacks: %s', (kind, form, missing) => {
  expect(missingIn(kind, EvaluationForm.of(form))).toBe(missing)
})

it('sends the fields of each kind, and the place only if the form shows it', () => {
  const extras = PublishExtras.of({
    tags: ['日系'],
    place_name: '断桥',
    place_lal: '120.1,30.2',
    friends: [StaffCandidate.of({ username: '302' })],
  })
  // The stars differ where it matters: 4 is the overall rating, 3 the make-up and 2 the
  // communication, so a shifted position would show up.
  const form = EvaluationForm.of({ ...words, ...photos, extras, stars: ['4', '5', '3', '5', '2'] })
  const about = { orderId: '2026', camerist_id: '201', relate_title: '胶片', relate_id: 's1' }
  const requestOf = (kind: EvaluationKindName) => evaluationKinds[kind].request(form, about)
  expect(requestOf('ofCustomer')).toMatchObject({
    ...{ global_stars: '4', camerist_stars: '5', dresser_stars: '3', communicate_stars: '2' },
    ...{ site: '断桥', site_lal: '120.1,30.2', topic_tags: ['日系'], at_friend: ['302'], imgs: ['files/1.jpg'] },
  })
  // `toEqual` also rules out extra fields: title, photos and place are in the form but must not be
  // sent here.
  expect(requestOf('ofPhotographer')).toEqual({ global_stars: '4', order_id: '2026', content: '那天有风' })
  expect(requestOf('guestPiece')).toMatchObject({
    place_name: '断桥',
    tags: ['日系'],
    relate_id: 's1',
    text: '那天有风',
  })
  // The form has a place, yet a story sends an empty one.
  expect(requestOf('story')).toMatchObject({ site: '', site_lal: '0,0' })
})
