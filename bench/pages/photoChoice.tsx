/*
 * Mounts the photo choice page with made-up replies and finds two figures: the largest number of
 * tiles present while scrolling, and the number of photos whose names are read after one is
 * marked. The photos report their own drawing, through a `name` getter that fills the shared set
 * `drawn`. The API methods must be replaced before the page is rendered, and the set emptied
 * between scrolling and marking.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { CustomerSelectPhotoPage } from '@/fulfilment/photos/CustomerSelectPhotoPage'
import { OrderDetail } from '@/models/OrderDetail'
import { UploadedImage } from '@/models/UploadedImage'
import { OrderApi } from '@/orders/OrderApi'
import { PhotoChoiceReply } from '@/orders/orderReplies'

/** Names of photos whose tiles have been drawn. */
const drawn = new Set<string>()

function makePhoto(place: number): UploadedImage {
  const name = `${place}`.padStart(4, '0')
  const photo = UploadedImage.of({ img_url: `files/seed/photo-${name}.jpg` })
  // The getter stands on the object itself, so each read of the name by a tile is noted. It is not
  // enumerable, so a copy made by spreading would lose it.
  return Object.defineProperty(photo, 'name', {
    get() {
      drawn.add(name)
      return name
    },
  })
}

const frame = () => new Promise(requestAnimationFrame)

/** A customer looks through 1,000 photos: the most tiles in the page, and those that one mark draws anew. */
export async function photoChoice(): Promise<{ tiles: number; drawnByMark: number }> {
  const order = OrderDetail.of({ order_id: 'bench', status: '8', camerist_id: '100000201' })
  const photos = Array.from({ length: 1000 }, (_, place) => makePhoto(place))
  const reply = PhotoChoiceReply.of({
    recommend_refine_infos: photos.slice(0, 100),
    other_negative_infos: photos.slice(100),
  })
  Object.assign(OrderApi, {
    fetchOrderDetail: async () => order,
    fetchPhotoChoice: async () => reply,
    fetchPendingRefines: async () => [],
  })
  const place = document.createElement('div')
  place.style.cssText = 'position: absolute; inset: 0'
  document.body.append(place)
  const root = createRoot(place)
  flushSync(() => root.render(<CustomerSelectPhotoPage order={order} />))
  const marks = () => place.querySelectorAll<HTMLElement>('[aria-label^="选择 "]')
  while (marks().length === 0) await frame()

  const scroller = place.querySelector('section')?.parentElement
  let tiles = 0
  // Steps 0 to 59 move 100 pixels each, down to 5,900. Steps 60 to 100 then cross the whole height
  // in fortieths: step 80 is at half of it, and the browser limits step 100 to the lowest
  // position.
  for (let step = 0; scroller && step <= 100; step++) {
    // First along the border of the two groups.
    scroller.scrollTop = step < 60 ? step * 100 : (scroller.scrollHeight * (step - 60)) / 40
    // Scroll events fire just before the callbacks of a frame, so a second frame gives the page
    // time to render what they changed.
    await frame()
    await frame()
    tiles = Math.max(tiles, marks().length)
  }
  // Scrolling has filled the set. Without this, the count would include tiles drawn before the
  // mark.
  drawn.clear()
  const mark = marks()[5]
  mark?.click()
  while (mark?.ariaPressed !== 'true') await frame()
  await frame()
  const drawnByMark = drawn.size
  root.unmount()
  place.remove()
  return { tiles, drawnByMark }
}
