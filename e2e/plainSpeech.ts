import { setTimeout as wait } from 'node:timers/promises'
import { type Call, Envelope, Refusal } from '../server/call.ts'
import type { LocalServer } from '../server/LocalServer.ts'
import { Answer } from '../src/agreed/answers.ts'

/*
 * Other servers
 *
 * The app also has to work with servers that know only the common contract. `speakPlainly` limits the local server to that, so a journey
 * fails if a page depends on a key that only the local server has. They also write empty values in other ways, and are far away: a page
 * that cannot read these, or does not wait for an answer, fails, too. The table below holds the requests of the journeys that run this way.
 * When one of them needs more, add what the contract says of that request.
 */

/** Which part of a value the server answers: all of it, a record with these keys, a list, or something made of it. */
type Told = true | string | { [key: string]: Told } | [Told] | ((value: never) => unknown)

const photo = 'img_url size width height hash ori_image upload_time requirement name'
const user =
  'phone mobile username nickname photo_url photo focus_cnt fans_cnt liked_cnt location address score do_focus is_show_camerist localType hpd allow_fans_comment_me allow_my_focus_at_me dont_recommend_to_addr_book real_name email birth gender wechat'
const order = `order_id order_expires_time score begin_datetime refund_clause status sales title camerist_id shoot_hour total_price
  upload_img_type shoot_day people_numbers make_tm package_title scene upload_tm can_not_reserve_days basic_price early spu_id stylistic
  work_hours desc rate pay_type monthly place_lal end_datetime nickname video_long negative_numbers viewfinder package_num others
  is_deleted refinement_numbers schedule_range place_img members extra_refinement_per_price bookable place_name style create_time
  server_limit sku_id text suit_numbers service workdays introduce flash category price_float_days place_address photo story
  camerist_evaluation refund_policy refund_tm refund_price refund_reason refund_other_reason refund_choose cosmetician_staff later_staff
  assistant_staff field_staff fashion_staff cosmetician_staff_nickname later_staff_nickname assistant_staff_nickname
  field_staff_nickname fashion_staff_nickname group_id consumer_id phone activity_type limit imgs refine_imgs`
const seriesForm = `spu_id category style limit title scene service members others package_num packages desc stylistic viewfinder introduce
  place_lal place_name place_address text early make_tm server_limit bookable time flash schedule_range work_hours workdays
  can_not_reserve_days price_float_days`
const series = `${seriesForm} publish_type cover place_img camerist_id is_online is_deleted grade rate monthly desc_imgs style_imgs
  view_imgs intro_imgs cover_imgs`
const entries = [true] satisfies Told
const orders = { orders_info_list: [order] } satisfies Told
/** Without photos or clips, other servers answer no list. */
const unlessEmpty = (list: readonly unknown[]) => (list.length > 0 ? list : undefined)
const addresses = [({ img_url }: { img_url: string }) => img_url] satisfies Told
const window = 'range_begin range_end'

/**
 * For each request: `hears` has the parameters that the server reads, and `tells` what it answers under `data`. `whole`: a form that
 * replaces what was there, so these keys must not be missing.
 */
const contract: Record<string, { hears?: string; tells?: Told; whole?: string }> = {
  'POST /usr/login/': { hears: 'username status check_code password invite_code', tells: user },
  'GET /usr/center/': { hears: 'username', tells: user },
  'POST /web/bind_registerid/': { hears: 'register_id' },
  'GET /main/login_backend/': { tells: true },
  'GET /main/start/': { tells: true },
  'GET /main/version/': { hears: 'platform', tells: 'version build_number download_url desc' },
  'GET /main/rotation/': { tells: 'rotation_short rotation_long' },
  'GET /main/best_today/': { tells: [user] },
  'GET /main/recommend/': { hears: window, tells: entries },
  'GET /search/search_banner/': { tells: true },
  'GET /works/unfocus_circles/': { hears: window, tells: entries },
  'GET /usr/works_show/': { hears: `username ${window}`, tells: entries },
  'GET /usr/series_show/': {
    hears: `username ${window}`,
    tells: ['category spu_id title monthly rate grade is_online story_cnt min_price max_price rank_num imgs'],
  },
  'GET /works/series_settings/': { hears: 'status', tells: true },
  'GET /works/series/': { hears: 'spu_id username', tells: series },
  'GET /works/up_series/': {},
  'GET /works/drafts_series_img/': {
    tells: {
      ser_desc_img: addresses,
      ser_stylistic_img: addresses,
      ser_view_img: addresses,
      ser_intro_img: addresses,
      ser_cover_img: addresses,
    },
  },
  'POST /works/drafts_series_img/': { tells: true },
  'GET /works/edit_series_img/': { hears: 'spu_id' },
  'POST /works/up_series/': { hears: series, whole: seriesForm },
  'PUT /works/up_series/': { hears: series, whole: seriesForm },
  'DELETE /works/up_series/': { hears: 'spu_id' },
  'GET /activity/a4_is_first_order/': { hears: 'spu_id username', tells: true },
  'POST /orders/generate_order/': {
    hears: 'spu_id camerist_id sku_id begin_datetime end_datetime text activity_type share_user',
  },
  'POST /pay/payment/': { hears: 'order_id pay_mode', tells: true },
  'POST /orders/pay_order/': { hears: 'order_id' },
  'GET /orders/consumer_order_show/': { hears: 'status', tells: orders },
  'GET /orders/camerist_order_show/': { hears: 'status', tells: orders },
  'GET /orders/notice_to_order_inform': { hears: 'order_id', tells: order },
  'GET /orders/order_inform/': { hears: 'order_id', tells: order },
  'POST /orders/camerist_receive_order/': { hears: 'order_id status reject_choose' },
  'POST /orders/one_click_uploading_by_one/': { tells: true },
  'POST /orders/recommend_refine/': { hears: 'refine_list order_id' },
  'GET /orders/customer_choose_refine/': {
    hears: 'order_id',
    tells: { recommend_refine_infos: [photo], other_negative_infos: [photo] },
  },
  'POST /orders/customer_choose_refine/': { hears: 'order_id choose_refine_list' },
  'GET /orders/get_to_be_refines/': { hears: 'order_id', tells: unlessEmpty },
  'POST /orders/upload_refine/': { tells: true },
  'GET /orders/upload_refine/': { hears: 'order_id', tells: unlessEmpty },
  'GET /orders/one_click_up_vcr/': { hears: 'order_id', tells: unlessEmpty },
  'POST /orders/accomplish_upload_refine_signal/': { hears: 'order_id' },
  'POST /orders/confirm_refine_signal/': { hears: 'order_id' },
}

const wordsIn = (text = '') => text.split(/\s+/)

function tell(value: unknown, told: Told): unknown {
  if (told === true || value === undefined) return value
  if (typeof told === 'function') return told(value as never)
  if (Array.isArray(told)) return (value as unknown[]).map((entry) => tell(entry, told[0]))
  const shape = typeof told === 'string' ? Object.fromEntries(wordsIn(told).map((key) => [key, true as const])) : told
  const kept = Object.entries(value as object).filter(([key]) => key in shape)
  return Object.fromEntries(kept.map(([key, inner]) => [key, tell(inner, shape[key] ?? true)]))
}

/** Milliseconds by which an answer to a GET comes late. */
const delay = 300

/** Writes empty values in the way of other servers: as null, and empty pictures and mentions as a text. */
const rewriteEmpty = (data: unknown) =>
  JSON.parse(JSON.stringify(data ?? null), function (this: unknown, key, value) {
    const isField = key !== '' && !Array.isArray(this)
    if (!isField || !['""', '[]', '{}'].includes(JSON.stringify(value))) return value
    return /^(imgs|refine_imgs|at_friend)$/.test(key) ? '' : null
  })

export function speakPlainly(server: LocalServer) {
  server.interfere = async (call: Call, answer) => {
    const { method, headers, routeOptions } = call.request
    if (routeOptions.url?.startsWith('/outside/')) return answer()
    const known = contract[`${method} ${routeOptions.url}`]
    if (!known) throw new Error(`${method} ${routeOptions.url} is missing in e2e/plainSpeech.ts`)
    const hears = wordsIn(known.hears)
    for (const key of Object.keys(call.params)) if (!hears.includes(key)) delete call.params[key]
    delete headers['upload-task']
    delete headers['sent-at']
    const missing = wordsIn(known.whole).find((key) => key && !(key in call.params))
    if (missing) throw new Refusal(Answer.unfit, `缺少 ${missing}`)
    const told = (data: unknown) => rewriteEmpty(tell(data, known.tells ?? {})) ?? undefined
    try {
      const given = await answer()
      if (method === 'GET') await wait(delay)
      call.answerKeys = {}
      if (!(given instanceof Envelope)) return told(given)
      const { spu_id, order_id, data } = given.keys
      return new Envelope({ spu_id, order_id, data: told(data) })
    } catch (error) {
      // Other servers refuse by the code alone, without a text.
      throw error instanceof Refusal ? new Refusal(error.ret) : error
    }
  }
}
