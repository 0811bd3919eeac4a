import sharp from 'sharp'
import type { LocalServer } from '../server/LocalServer.ts'
import { hashOfToken } from '../server/people/sessions.ts'
import type { Order } from '../server/tables/orders.ts'
import { bytesWritten } from './bytesWritten.ts'

const count = 300

/** The smallest photos there are, each of its own colour. */
const photo = (index: number) =>
  sharp({ create: { width: 8, height: 8, channels: 3, background: { r: index % 17, g: (index * 13) % 251, b: 9 } } })
    .png()
    .toBuffer()

/** What a photographer's phone sends for an order in 待发片, and how many KB of records it takes. */
export async function deliverySize({ store, clock, http }: LocalServer, { id, photographer }: Order): Promise<number> {
  store.tables.sessions.put({ tokenHash: hashOfToken('delivery'), username: photographer, lastSeen: clock.now() })
  const send = async (url: string, body: FormData | string, type?: string) => {
    const request = new Request('http://server', {
      method: 'POST',
      body,
      ...(type && { headers: { 'content-type': type } }),
    })
    const headers = {
      cookie: `username=${photographer}; Token=delivery`,
      'upload-task': 'k3v9x2m7q1',
      'content-type': request.headers.get('content-type') ?? '',
    }
    const payload = Buffer.from(await request.arrayBuffer())
    const answer = (await http.inject({ method: 'POST', url, payload, headers })).json()
    if (answer.ret !== '90') throw new Error(JSON.stringify(answer))
    return answer.data as string
  }
  const deliver = async () => {
    const addresses: string[] = []
    for (let index = 0; index < count; index++) {
      const form = new FormData()
      form.append('order_id', id)
      form.append('image', new Blob([new Uint8Array(await photo(index))]), `DSC_${2000 + index}.jpg`)
      addresses.push(await send('/orders/one_click_uploading_by_one/', form))
    }
    const body = JSON.stringify({ order_id: id, refine_list: addresses.slice(0, 20) })
    await send('/orders/recommend_refine/', body, 'application/json')
  }
  const bytes = await bytesWritten(deliver)
  const sent = store.tables.orderPhotos.all().filter(({ orderId }) => orderId === id).length
  if (sent < count) throw new Error(`Only ${sent} photos have come`)
  return bytes / 1000
}
