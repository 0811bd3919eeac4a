/*
 * Turns a `BookingRequest` into an order or an entry in the wish list. The page reads an offer
 * from the request and shows the form only if there is one. The form keeps package, day and start
 * through `useShootChoice`, and both buttons go through `readWish`, which checks the choice before
 * anything is sent. If the server calls the offer outdated, the page fetches new terms and merges
 * them into its request, from which offer, calendar and prices are worked out anew.
 */
import { useMemo, useState } from 'react'
import { BookingSource } from '@/agreed/BookingSource'
import { dayPercent } from '@/agreed/prices'
import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import { WishListChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { showToast } from '@/platform/showToast'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { sendStep } from '@/ui/dialogs/sendStep'
import { showWheels } from '@/ui/dialogs/showWheels'
import type { BookingRules } from '@/ui/visual/bookingRules'
import { CalendarView } from '@/ui/visual/CalendarView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { PlainPage } from '@/ui/visual/PlainPage'
import { fetchBookingTerms } from '@/works/bookingTerms'
import { packagePrice } from '@/works/packagePrice'
import { BookingBar } from '@/works/SeriesDetailActionBar'
import { SeriesPackageCard } from '@/works/SeriesPackageCard'
import { BookingSlotView } from './BookingSlotView'
import styles from './BookingTimePage.module.css'
import { type BookingOffer, type BookingRequest, findFirstDay, readOffer } from './bookingRequest'
import { OrderApi, type ShootWish } from './OrderApi'
import { placeOrder } from './placeOrder'
import { endText, startWheels } from './shootTime'
import { useFirstOrderDiscount } from './useFirstOrderDiscount'
import { useShootChoice } from './useShootChoice'

/**
 * Merges into the navigator's own interface, so that the arguments of this route are type-checked.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/choosePackagePage': BookingRequest
  }
}

/** Books a series: the customer chooses package, day and start. */
export function BookingTimePage(given: BookingRequest) {
  // `given` counts only for the first render; afterwards the state is the truth, as `reload`
  // changes it.
  const [request, setRequest] = useState(given)
  const offer = useMemo(() => readOffer(request), [request])
  const reload = async () => {
    const terms = await fetchBookingTerms(request.spu_id)
    // Fields that the new terms lack keep their values. Without terms the old offer stays on the
    // screen.
    if (terms) setRequest((before) => ({ ...before, ...terms }))
  }
  if (offer) return <BookingForm request={request} offer={offer} onOutdated={reload} />
  return <PlainPage title="请选择套餐">该摄影服务暂时无法预订</PlainPage>
}

interface BookingFormProps {
  request: BookingRequest
  offer: BookingOffer
  /** Called when the server refuses, because the photographer or another customer has changed the offer meanwhile. */
  onOutdated: () => void
}

function BookingForm({ request, offer, onOutdated }: BookingFormProps) {
  const { packages, hours } = offer
  // `chosenDay` is what the customer tapped; `day` is empty when that day is not free for the
  // current package. Whatever books or prices must use `day`.
  const { item, rules, chosenDay, day, start, shoot, setNum, setDay, setStart } = useShootChoice(request, offer)

  const { percentLeft, askAgain } = useFirstOrderDiscount(request)
  const percent = dayPercent(request.price_float_days, day)
  // Taken from `chosenDay`, so the calendar stays at that month even when the package rules the
  // day out. Without a choice both are undefined.
  const [year, month] = chosenDay?.split('-').map(Number) ?? []

  const chooseStart = async () => {
    if (!day) return showToast('请先选择拍摄日期')
    const [hourWheel, minuteWheel] = startWheels(hours)
    // An earlier start such as "09:30" is split to preset the wheels. A part that its wheel does
    // not offer, or no start at all, falls back to the first entry.
    const [hour = '', minute = ''] = start?.split(':') ?? []
    const chosen = await showWheels({
      title: '拍摄时间',
      label: '开始时间',
      isNarrow: true,
      start: [
        hourWheel.includes(hour) ? hour : (hourWheel[0] ?? ''),
        ':',
        minuteWheel.includes(minute) ? minute : (minuteWheel[0] ?? ''),
      ],
      wheels: [hourWheel, [':'], minuteWheel],
    })
    // The colon is a wheel of its own, so joining "09", ":" and "00" gives "09:00". A closed
    // dialog leaves the start as it was.
    if (chosen) setStart(chosen.join(''))
  }

  /** The customer's choice. If something is missing, a toast names it, and the result is undefined. */
  const readWish = (): ShootWish | undefined => {
    if (!day) return void showToast('请选择拍摄日期')
    if (!item || !shoot) return void showToast('请选择开始时间')
    // The start may have passed while the page was open. A begin that cannot be parsed counts as
    // 0, and so as past.
    if ((DateUtil.toEpochMillis(shoot.begin) ?? 0) < DateUtil.now().getTime()) {
      const now = formatChineseDate(DateUtil.now(), DateFormat.HOUR_MINUTE)
      return void showToast(`请选择${now}之后的时间段`)
    }
    return {
      spu_id: request.spu_id ?? '',
      camerist_id: request.camerist_id ?? '',
      sku_id: String(item.num),
      begin_datetime: shoot.begin,
      end_datetime: shoot.end,
      text: '',
      activity_type: request.activity_type,
      ...(namesFriend(request) && { share_user: request.share_user }),
    }
  }

  const book = async () => {
    const wish = readWish()
    if (!wish) return
    // The price goes along so that the server can refuse one that has changed: 399.5 on a day at
    // 120% is sent as 479.40. While `percentLeft` is empty, the spread adds nothing and no price
    // is sent.
    const shown = percentLeft && { shown_price: packagePrice(item?.basic_price, [percent, percentLeft]) }
    // Other results need nothing more here. An outdated offer renews the terms and the discount,
    // since either may have changed the price.
    if ((await placeOrder({ ...wish, ...shown }, RouteTable.seriesDetailPage)) !== 'outdated') return
    onOutdated()
    askAgain()
  }

  return (
    <PageScaffold
      scrolls
      bar={<CommonAppBar title="请选择套餐" />}
      bottom={
        <div className={styles.bar}>
          <BookingBar onWish={() => addWish(readWish())} onBook={book} />
        </div>
      }
    >
      <div className={styles.packages}>
        <SeriesPackageCard
          packages={packages}
          percent={percent}
          chosen={item}
          onPackageChosen={(chosen) => setNum(Number(chosen.num))}
        />
      </div>
      <h2 className={styles.title}>
        拍摄日期
        {chosenDay && !day && <span>{adviseDay(chosenDay, rules)}</span>}
      </h2>
      <CalendarView
        {...rules}
        year={year}
        month={month}
        selectedDates={day ? [day] : []}
        onChanged={([chosen]) => setDay(chosen)}
        cellAspectRatio={1.35}
      />
      <h2 className={styles.title}>期望拍摄时间段</h2>
      <BookingSlotView start={start} end={shoot && endText(shoot)} onStartTap={chooseStart} />
    </PageScaffold>
  )
}

/** A first order by a friend's link has the discount, but the friend gets the cashback all the same. */
const namesFriend = ({ activity_type, share_user }: BookingRequest) =>
  activity_type === BookingSource.friendsLink || (activity_type === BookingSource.firstOrder && !!share_user)

const shortDay = (day: string) => formatChineseDate(day, 'M月D日')

/** Shown when the chosen day is not free for the package chosen now. */
function adviseDay(chosen: string, rules: BookingRules) {
  // Looks onward from the chosen day first; only if nothing is free there may an earlier day be
  // named.
  const next = findFirstDay(rules, chosen) ?? findFirstDay(rules)
  return next ? `${shortDay(chosen)}不可订，最近可订${shortDay(next)}` : '该套餐暂无可订日期'
}

function addWish(wish: ShootWish | undefined) {
  if (!wish) return
  return sendStep({
    send: () => OrderApi.addWish(wish),
    done: '已添加至心愿单',
    refused: '您已添加过该心愿单',
    event: new WishListChangedEvent(),
    // Closes the booking page once the wish is stored; after a failure it stays open with the
    // choice.
    goOn: () => navigator.pop(),
  })
}
