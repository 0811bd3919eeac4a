/*
 * Checks the texts and defaults that an order derives from its raw fields, and the sizes and
 * sorting of the pictures shown with it.
 */
import { expect, it } from 'vitest'
import { feedImageSize } from './ImageItem'
import { OrderDetail, refundReasonText } from './OrderDetail'
import { sortImagesByName, UploadedImage } from './UploadedImage'

const booked = { package_title: 'A', shoot_hour: '2', negative_numbers: '50', refinement_numbers: '10' }

// An empty `shoot_day` falls back to the hours, and '0' suits are left out. In the second case the
// day wins although `shoot_hour` is still 2.
it.each([
  [
    { ...booked, shoot_day: '', video_long: '15', suit_numbers: '0' },
    'A套餐：拍摄时间2小时\n底片50   精修10张   视频花絮 15秒',
  ],
  [
    { ...booked, package_title: 'A套餐', shoot_day: '1', suit_numbers: '2' },
    'A套餐套餐：拍摄时间1天\n底片50   精修10张   服装2套',
  ],
])('sums up the package of %j', (json, summary) => {
  expect(OrderDetail.fromJson(json).packageSummaryText).toBe(summary)
})

it('has defaults for an order with few fields', () => {
  const order = OrderDetail.fromJson({ order_id: '1' })
  expect(order).toMatchObject({ activity_type: '1', firstImageUrl: '', firstRefinedImageUrl: '', shootMonthText: '' })
  // `limit` has to exist even when the record brings none, or reading a field of it would throw.
  expect(order.limit.cityName).toBeUndefined()
})

it('reads an order', () => {
  const order = OrderDetail.fromJson({
    begin_datetime: '2026-07-04 09:30:00',
    place_lal: '120.148732,30.242489',
    pay_type: 'p002',
    refund_choose: '5',
    refund_reason: '其他',
    refund_other_reason: '孩子临时发烧',
    imgs: [{ img_url: 'a.jpg', width: '1080' }],
  })
  expect(order).toMatchObject({
    shootMonthText: '26年07月',
    placeLongitude: '120.148732',
    placeLatitude: '30.242489',
    paymentChannelName: '微信',
    firstImageUrl: 'a.jpg',
  })
  // The chosen reason gives way to the user's own words here.
  expect(refundReasonText(order)).toBe('孩子临时发烧')
})

// At a width of 375 the greatest height is 375 / 0.75 = 500. A picture of 300 × 600 is narrow
// enough but too tall, so it is widened to 375 and its height of 750 is cut to 500. Without a
// width it gets a square.
it.each([
  [300, 400, 300, 400],
  [750, 1000, 375, 500],
  [1000, 500, 375, 187.5],
  [300, 600, 375, 500],
  [undefined, 600, 375, 375],
])('a picture of %s × %s takes %s × %s in a feed', (width, height, shownWidth, shownHeight) => {
  expect(feedImageSize({ width, height }, 375)).toEqual({ width: shownWidth, height: shownHeight })
})

it('fits photos between the margins, and sorts them by name', () => {
  // The margins take 32 of the 375 pixels, and the height follows in proportion: 343 / 1000 × 500
  // = 171.5.
  expect(UploadedImage.of({ width: '1000', height: '500' }).fitToScreenWidth(375)).toEqual({
    width: 343,
    height: 171.5,
  })
  const photos = ['b', 'a', 'c'].map((name) => UploadedImage.of({ name }))
  expect(sortImagesByName(photos).map((photo) => photo.name)).toEqual(['a', 'b', 'c'])
})
