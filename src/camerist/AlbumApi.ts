/*
 * Tells `PagedApi` under which path to load the albums and how to decode each one into an
 * `AlbumItem`.
 */
import { record } from '@/models/decodeRecord'
import { openWindow, PagedApi } from '@/net/PagedApi'
import { AlbumItem } from '@/orders/AlbumItem'

/** The albums of the signed-in photographer. */
export class AlbumApi extends PagedApi<AlbumItem> {
  protected readonly lists = {
    '/orders/total_album/': { read: record(AlbumItem), window: openWindow, mayLackData: true },
  }
}
