/*
 * Compares, against a running test server, the fields that record classes declare with the fields
 * that really arrive. Three users sign in one after the other, and for each the test requests the
 * lists, orders, wallet and profile. Decoded values go through `take`, which strikes a field from
 * `missing` as soon as one record has a value other than the default. What remains at the end must
 * equal `exceptions`, so the test fails when an expected field stays away and also when an
 * excepted one begins to arrive.
 */
import { isDeepStrictEqual } from 'node:util'
import { dayText } from '@server/clock'
import { startTestServer } from '@server/testing'
import { expect, it, vi } from 'vitest'
import { AppLogger } from '@/core/AppLogger'
import { DecodeError, decodeList, type FieldReader, record } from '@/models/decodeRecord'
import { ApiClient } from '@/net/ApiClient'
import { commonHeaders } from '@/net/exchange'
import { fetchRecord } from '@/net/fetchRecord'
import { PagedApi } from '@/net/PagedApi'
import { OrderApi } from '@/orders/OrderApi'
import { WalletApi } from '@/pay/WalletApi'
import { UserApi } from '@/people/UserApi'
import { DirectSaleSummary } from '@/share/DirectSaleSummary'
import { InvitationReply } from '@/share/InvitationReply'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'

/**
 * Each role becomes two exceptions, such as `OrderDetail.fashion_staff` and
 * `OrderDetail.fashion_staff_nickname`, so these four give eight.
 */
const rareRoles = ['fashion', 'later', 'field', 'assistant']

/** Fields that never come. Each row begins with the reason. */
const exceptions = [
  ['a series mentions nobody', 'SeriesDetail.at_friend'],
  ['only the phone knows whether a photographer uses the app as a customer', 'UserProfile.localType'],
  ['the editor of a series sends none', 'OrderDetail.place_img'],
  // The rest is missing in the demo data alone.
  ['each series is offered in a whole city', 'AreaInfo.areaName', 'AreaInfo.areaId'],
  ['no customer has two unpaid first orders', 'OrderDetail.discount_holder'],
  ['no payment waits for its confirmation', 'OrderDetail.is_confirming'],
  ['no customer wrote an own reason for a refund', 'OrderDetail.refund_other_reason'],
  [
    'no group has these roles',
    ...rareRoles.flatMap((role) => [`OrderDetail.${role}_staff`, `OrderDetail.${role}_staff_nickname`]),
  ],
].flatMap(([, ...fields]) => fields)

/**
 * The constructor of a decoded value. `fields` is optional because plain objects and arrays pass
 * through `take` as well, and their constructors have none.
 */
type RecordClass = { fields?: object } & (new () => Record<string, unknown>)

/**
 * Collects pairs of path and reader from the exported classes that descend from `PagedApi`. The
 * glob finds a new `*Api.ts` file by its name, so it needs no entry here. An export without a
 * `prototype` drops out, since `instanceof` is false for undefined.
 */
const lists = Object.values(import.meta.glob<object>('./**/*Api.ts', { eager: true }))
  .flatMap((file) => Object.values(file))
  .filter(({ prototype }) => prototype instanceof PagedApi)
  .flatMap((Api) => Object.entries<{ read: FieldReader<unknown> }>(new Api().lists))

/**
 * `Object.entries` sees own enumerable members: methods of an object literal are found, those
 * declared in a class are not. The functions are later called detached from `api`, so they must
 * not rely on `this`.
 */
const fetchersOf = (api: object): ((...args: string[]) => Promise<unknown>)[] =>
  Object.entries(api).flatMap(([name, fetch]) => (name.startsWith('fetch') ? [fetch] : []))

it('sends each field that the phone reads, under the same name', async () => {
  const { server, address, signIn } = await startTestServer()
  const { entries, orders } = server.store.tables
  const log = vi.spyOn(AppLogger, 'error')
  PreferencesStore.putString('HANDLEINPUTIP', address)

  const empty = new Set(lists.map(([path]) => path))
  // A class enters when `take` meets its first record. A class of which no record comes is
  // therefore not reported at the end.
  const missing = new Map<RecordClass, Set<string>>()
  /** Looks through what a request has brought: records, also those inside of others. */
  const take = (value: unknown) => {
    if (typeof value !== 'object' || value === null) return
    const Type = value.constructor as RecordClass
    if (Type.fields) {
      // Holds the defaults to compare with: a value that equals its default does not prove that
      // the field was sent.
      const blank = new Type()
      // Entries have their `type` from the start.
      const left = missing.get(Type) ?? new Set(Object.keys(Type.fields).filter((field) => field !== 'type'))
      missing.set(Type, left)
      for (const field of left)
        if (!isDeepStrictEqual(value[field as keyof typeof value], blank[field])) left.delete(field)
    }
    // Arrays have no `fields`, so they only lead on to their members. The descent ends at
    // primitives and null, and relies on records that do not contain themselves.
    Object.values(value).forEach(take)
  }

  // A customer, a photographer and a member of the staff.
  for (const username of ['100000301', '100000201', '100000120']) {
    // The headers are shared by the requests, so the users have to follow one another: parallel
    // runs would overwrite each other's cookie.
    commonHeaders.cookie = (await signIn(username)).cookie
    await SeriesSettingsCache.ensure()
    // One query for all lists: each reads only the keys that it needs.
    const query = {
      ...{ username, spu_id: 's1007', nid: 'w2180', day: dayText(entries.get('w2180')?.publishedAt ?? 0) },
      ...{ tag: '西湖', circle_name: '西湖', keywords: '林见鹿', rank_type: '1' },
      ...{ lat: 30.24, lon: 120.15, radius: 50, range_begin: 0, range_end: 50 },
    }
    for (const [path, { read }] of lists) {
      const { data = [] } = await ApiClient.get(path, query)
      // A reply may be a list or a single record: `[data].flat()` makes a list of one from a
      // record and leaves a list as it was.
      const records = decodeList([data].flat(), read)
      if (records.length > 0) empty.delete(path)
      take(records)
    }
    const own = orders.all().filter(({ customer, photographer }) => [customer, photographer].includes(username))
    // One order of each status. "1" is a reason to cancel, for the request that needs one.
    for (const { id } of new Map(own.map((order) => [order.status, order])).values())
      for (const fetch of fetchersOf(OrderApi)) take(await fetch(id, '1'))
    for (const fetch of fetchersOf(WalletApi)) take(await fetch())
    take(await UserApi.fetchOwnProfile())
    take(await fetchRecord('/activity/join_activity_v1/', record(InvitationReply), { activity_type: '0' }))
    take(await fetchRecord('/activity/a2_free_charges/', record(DirectSaleSummary)))
  }

  // Other logged errors are passed over: only a `DecodeError` tells of a record that did not fit
  // its class.
  const unreadable = log.mock.calls.flatMap(([error]) => (error instanceof DecodeError ? [error.message] : []))
  expect([...new Set(unreadable)], 'Records that could not be read').toEqual([])
  expect([...empty], 'Lists without entries: `query` may lack what they ask for').toEqual([])
  const never = [...missing].flatMap(([{ name }, fields]) => [...fields].map((field) => `${name}.${field}`))
  expect(never.sort(), '+ never came, - came although it is among the exceptions').toEqual(exceptions.sort())
})
