/*
 * Shows the photographer's albums in a grid of three columns, loaded page by page, and filters
 * them as the user types. The same page serves to look at albums or to choose one to publish;
 * `type` decides what a tap does and whether tiles can be dimmed. `PagedListBloc` fetches through
 * `AlbumApi`, `RefreshListPage` draws what passes the filter, and `open` handles the tap.
 */
import { useState } from 'react'
import { receiving } from '@/agreed/OrderStatus'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { AlbumItem } from '@/orders/AlbumItem'
import { publishAlbum } from '@/orders/openEvaluation'
import { showToast } from '@/platform/showToast'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView } from '@/ui/visual/NetworkImageView'
import { QVScrollViewType, RefreshListPage } from '@/ui/visual/RefreshListPage'
import { AlbumApi } from './AlbumApi'
import styles from './CameramanAlbumPage.module.css'

interface CameramanAlbumPageProps {
  /** 1: to choose an album to publish. Otherwise: to look at them. */
  type?: 0 | 1
  /** The tag of the circle where the album will be published. */
  tag?: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/cameramanAlbumPage': CameramanAlbumPageProps
  }
}

/** All albums of the signed-in photographer, with a search by day, customer or package. */
export function CameramanAlbumPage({ type = 0, tag }: CameramanAlbumPageProps) {
  const bloc = useOwned(
    () => new PagedListBloc(new AlbumApi(), '/orders/total_album/', { idOf: (album) => album.order_id }),
  )
  const [search, setSearch] = useState('')
  const isPicking = type === 1
  // When looking, a tap on an album without refined photos does nothing. When picking, an album
  // that may not be shared gives a toast: it names the outstanding receipt if the status is among
  // `receiving`, otherwise the customer's ban.
  const open = (album: AlbumItem) => {
    if (!isPicking) {
      if (album.refines.length > 0)
        navigator.push(RouteTable.gatherPicchatPageturesPage, { order: album.order, isAlbum: true })
    } else if (album.mayBeShared) publishAlbum(album, tag)
    else showToast(receiving.includes(album.status ?? '') ? '客户尚未确认收片' : '消费者禁止分享')
  }
  // `isShown` filters albums in the browser, so the typing needs no pause. `choice` tells the list
  // that the filter has changed, so it goes back to the first result.
  return (
    <RefreshListPage
      bloc={bloc}
      buildTopBar={() => (
        <TitleBar
          title="全部相册"
          bottom={<SearchInputBar height={30} onTyped={setSearch} pause={0} className={styles.search} />}
        />
      )}
      isShown={(album) => album.isFoundBy(search)}
      choice={search}
      className={styles.albums}
      scrollViewType={QVScrollViewType.grid}
      gridDelegate={{ columns: 3, columnGap: 6, rowGap: 15, ratio: 0.75 }}
      buildItem={(album) => (
        <AlbumTile album={album} isDimmed={isPicking && !album.mayBeShared} onTap={() => open(album)} />
      )}
    />
  )
}

interface AlbumTileProps {
  album: AlbumItem
  isDimmed: boolean
  onTap: () => void
}

/**
 * `|| undefined` drops the attribute for a tile that is not dimmed; React would otherwise write
 * the text "false", which a selector for the bare attribute also matches. A dimmed tile still
 * takes taps, so that `open` can tell the reason.
 */
const AlbumTile = ({ album, isDimmed, onTap }: AlbumTileProps) => (
  <DebouncedTapArea className={styles.album} data-dimmed={isDimmed || undefined} onTap={onTap}>
    <span className={styles.cover}>
      <NetworkImageView address={album.coverUrl} width={110} height={113} />
    </span>
    <span className={styles.text}>
      {album.dayText}&nbsp;&nbsp;{album.nickname}
    </span>
    <span className={styles.text}>{album.package_title}</span>
  </DebouncedTapArea>
)
