import { LoadEvent } from '@/core/bloc/events'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { WishListChangedEvent } from '@/core/eventBus'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import type { ScheduleSlot, SeriesCard } from '@/models/series/SeriesCard'
import { ApiClient } from '@/net/ApiClient'
import { placeOrder } from '@/orders/placeOrder'
import { openUserHome } from '@/people/openUserHome'
import { UserHomeApi } from '@/people/UserHomeApi'
import { showToast } from '@/platform/showToast'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { SeriesActivityType } from '@/works/directSaleRecord'
import { openSeries } from '@/works/openSeries'
import { SeriesBookCard } from './SeriesBookCard'
import { isOwnName, type UserTabProps, whoOf } from './UserTab'

/** With the discount on a first order, which its series had promised. */
const book = (slot: ScheduleSlot) =>
  placeOrder({ ...slot, activity_type: String(SeriesActivityType.Activity_4) }, RouteTable.mainTabPage)

/** Series that a customer would like to book some day. */
export function WishListPage({ username, ...list }: UserTabProps) {
  const bloc = useOwned(
    () => new PagedListBloc<SeriesCard>(new UserHomeApi(), '/usr/my_wish/', { idOf: ({ spu_id }) => spu_id }),
  )
  useEvent(WishListChangedEvent, () => bloc.add(new LoadEvent({ key: username })))

  const remove = async (wish: SeriesCard) => {
    const { ok } = await ApiClient.delete('/usr/my_wish/', { spu_id: wish.spu_id })
    if (ok) bloc.drop(wish)
    showToast(ok ? '心愿单已删除' : '操作失败')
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
          onAvatarTap={() => openUserHome(wish.camerist_id)}
          onRemove={() => ask(wish)}
          onBook={() => wish.my_wish_message && book(wish.my_wish_message)}
        />
      )}
    />
  )
}
