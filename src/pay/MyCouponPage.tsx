/*
 * Lists the user's coupons as pictures. The bloc gets its records from WalletLists, and the page
 * draws each as one image without reading fields by name, except for the title.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './MyCouponPage.module.css'
import { WalletLists } from './WalletApi'

type Coupon = Record<string, string>

/** The user's coupons. Each is shown as a picture, whose address is the last value of its record. */
export function MyCouponPage() {
  // A coupon has no field that is known to be its id, so the record object itself serves as one.
  const bloc = useOwned(
    () => new PagedListBloc<Coupon>(new WalletLists(), '/activity/my_tickets/', { idOf: (coupon) => coupon }),
  )
  // `Object.values` keeps the order of text keys: `{ title: 'a', image: 'b' }` gives 'b', and an
  // empty record gives undefined.
  return (
    <RefreshListPage
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title="我的礼券" />}
      pullUpEnabled={false}
      emptyText="您还没有礼券哦~"
      buildItem={(coupon) => (
        <div className={styles.coupon}>
          <NetworkImageView
            address={Object.values(coupon).at(-1)}
            imageType={QVImageType.nomal}
            width={339}
            height={58}
            borderRadius={10}
            alt={coupon.title}
          />
        </div>
      )}
    />
  )
}
