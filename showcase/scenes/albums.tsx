/*
 * Sets out the views in which a customer or photographer looks through delivered pictures, filled
 * with made-up photos, one clip and one order. The sample data is built once when the module
 * loads, and both DeliveryView scenes draw on it, each wrapping it in a Delivery of its own.
 * Callbacks lead nowhere, so taps have no effect outside the views.
 */
import { DeliveryView } from '@/fulfilment/photos/DeliveryView'
import { DownloadDotIcon } from '@/fulfilment/photos/DownloadDotIcon'
import { Delivery } from '@/fulfilment/photos/GatherRefineBloc'
import { PhotoWallView } from '@/fulfilment/photos/PhotoWallView'
import { OrderDetail } from '@/models/OrderDetail'
import { UploadedImage } from '@/models/UploadedImage'
import { VideoInfo } from '@/models/VideoInfo'
import { ShareRebateBanner, ShareRebateCard } from '@/share/ShareRebateBanner'
import type { SceneGroup } from '../Scene'
import { States } from '../States'

const nothing = () => {}

/**
 * Indexes 0, 3 and 6 are landscape, 1440 by 1080, and the other five portrait, so the layouts meet
 * mixed shapes. Index 0 reads photo-3010.jpg, index 7 photo-3017.jpg.
 */
const photos = Array.from({ length: 8 }, (_, index) =>
  UploadedImage.of({
    img_url: `files/seed/photo-30${index + 10}.jpg`,
    width: index % 3 === 0 ? '1440' : '1080',
    height: index % 3 === 0 ? '1080' : '1440',
  }),
)
const clips = [VideoInfo.of({ vcr_url: 'files/seed/clip-3331.webm' })]
const order = OrderDetail.of({ package_title: '双人半日', begin_datetime: '2026-07-04 09:30:00' })

/**
 * The export must keep the name `group`, by which scene.tsx imports it.
 */
export const group: SceneGroup = {
  title: '收片与相册',
  scenes: [
    {
      name: 'DeliveryView',
      height: 1200,
      view: <DeliveryView order={order} delivery={new Delivery(photos, clips)} isCustomer onTitleTap={nothing} />,
    },
    {
      name: 'DeliveryView 摄影师',
      height: 900,
      view: <DeliveryView order={order} delivery={new Delivery(photos, clips)} isCustomer={false} onDelete={nothing} />,
    },
    { name: 'PhotoWallView', view: <PhotoWallView photos={photos} downloadable header={null} /> },
    {
      name: 'ShareRebateBanner',
      height: 320,
      view: (
        <States
          wide
          of={{
            横幅: <ShareRebateBanner onTap={nothing} />,
            卡片: <ShareRebateCard onTap={nothing} />,
            下载: <DownloadDotIcon hasDot onTap={nothing} />,
          }}
        />
      ),
    },
  ],
}
