/*
 * Lists the series a customer has wished for and lets each be opened, removed or booked. All
 * changes go through one bloc: an event reloads it, and a successful removal drops the single
 * card. Booking normally ends with the order; only an outdated wish leads on to a new choice of
 * packages.
 */
import { BookingSource } from '@/agreed/BookingSource'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { WishListChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import type { SeriesCard } from '@/models/series/SeriesCard'
import { ApiClient } from '@/net/ApiClient'
import { placeOrder } from '@/orders/placeOrder'
import { showUserHome } from '@/people/openUserHome'
import { UserHomeApi } from '@/people/UserHomeApi'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { sendStep } from '@/ui/dialogs/sendStep'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { fetchBookingTerms } from '@/works/bookingTerms'
import { openSeries } from '@/works/openSeries'
import { SeriesBookCard } from './SeriesBookCard'
import { isOwnName, type UserTabProps, whoOf } from './UserTab'

/** Series that a customer would like to book some day. */
export function WishListPage({ username, ...list }: UserTabProps) {
  const bloc = useOwned(
    () => new PagedListBloc<SeriesCard>(new UserHomeApi(), '/usr/my_wish/', { idOf: ({ spu_id }) => spu_id }),
  )
  const reload = () => bloc.load(username)
  useEvent(WishListChangedEvent, reload)

  // `wish` here is the message stored with the card, not the card itself. `shown_price` comes
  // after the spread, so the card's `min_price` wins over a price of that name in the message.
  const book = async ({ spu_id, min_price, my_wish_message: wish }: SeriesCard) => {
    // Any result other than 'outdated' ends here. An outdated wish reloads the list and then
    // fetches the current terms; without terms, no page is pushed.
    if ((await placeOrder({ ...wish, shown_price: min_price }, RouteTable.mainTabPage)) !== 'outdated') return
    reload()
    await openOnAnswer(
      `booking ${spu_id}`,
      () => fetchBookingTerms(spu_id),
      (terms) =>
        terms &&
        navigator.push(RouteTable.choosePackagePage, { ...terms, activity_type: BookingSource.firstOrder, wish }),
    )
  }

  // Runs only after the user has confirmed the alert that `ask` shows.
  const remove = async (wish: SeriesCard) => {
    const { ok } = await sendStep({
      send: () => ApiClient.delete('/usr/my_wish/', { spu_id: wish.spu_id }),
      done: '心愿单已删除',
      failed: '操作失败',
    })
    // A failed request leaves the card in place. After a success the card goes at once, without
    // waiting for a new load.
    if (ok) bloc.drop(wish)
  }
  const ask = (wish: SeriesCard) =>
    AlertDialogs.showAlert({
      content: '您是否要移除心愿单',
      onConfirm: () => remove(wish),
    })

  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={username}
      {...list}
      emptyText={`${whoOf(username)}的心愿单空空如也~`}
      buildItem={(wish) => (
        <SeriesBookCard
          wish={wish}
          isOwn={isOwnName(username)}
          onOpen={() => openSeries(wish.spu_id)}
          onAvatarTap={() => showUserHome(wish.camerist_id)}
          onRemove={() => ask(wish)}
          onBook={() => book(wish)}
        />
      )}
    />
  )
}
