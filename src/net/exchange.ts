import { checkServerTime } from '@/storage/serverClock'
import type { TransferOptions } from './carriers'
import { login } from './login'
import { clientVersion, ServerConfig } from './ServerConfig'
import { transfer } from './transfer'

/** The headers of every request to the server. */
export const commonHeaders: Record<string, string> = {
  accept: 'application/json, text/plain, */*',
  version: clientVersion,
  Authorization: import.meta.env.VITE_AUTHORIZATION ?? '_czzpw',
}

/** Lists travel as `key[]=a&key[]=b`. */
function queryOf(params: object): string {
  const query = new URLSearchParams()
  for (const [key, value] of Object.entries(params)) {
    for (const one of [value ?? []].flat()) query.append(Array.isArray(value) ? `${key}[]` : key, String(one))
  }
  return String(query) && `?${query}`
}

function bodyOf(params: object): Pick<TransferOptions, 'headers' | 'body'> {
  if (params instanceof FormData) return { body: params }
  if (Object.keys(params).length === 0) return {}
  return { headers: { 'content-type': 'application/json' }, body: JSON.stringify(params) }
}

/** Leaves out the keys that are null: like a missing key, they have no value. */
const withoutNulls = (_key: string, value: unknown) => value ?? undefined

let lastTime = 0

/**
 * For the header `sent-at`: a bad line may deliver a request after a newer one, and the server must not let it undo that one. Each time is
 * later than the last, although the phone's clock may be set back.
 */
function nextTime(): string {
  lastTime = Math.max(Date.now(), lastTime + 1)
  return String(lastTime)
}

/** Sends parameters to the server: by GET in the query, else as JSON. `undefined`: the answer is no JSON. */
export async function exchange(
  method: string,
  path: string,
  params: object,
  options: TransferOptions,
): Promise<{ ret?: unknown } | null | undefined> {
  const address = (ServerConfig.baseUrl + path).replace(/([^:/])\/{2,}/g, '$1/')
  const [query, { headers, body }] = method === 'get' ? [queryOf(params), {}] : ['', bodyOf(params)]
  const sentAt = Date.now()
  const { data, header } = await transfer('text', address + query, {
    // Else Chromium sends a GET only after the answer to an equal one, which may be cached: a list that loads anew would wait twice.
    ...(method === 'get' && { fetchOptions: { cache: 'no-store' } }),
    ...options,
    method,
    headers: {
      ...commonHeaders,
      'sent-at': nextTime(),
      // Another window may change the cookies before the browser adds them: the server compares their user with `speaker`.
      ...(login.speaker && { speaker: login.speaker }),
      ...headers,
      ...options.headers,
    },
    body,
  })
  const date = header('date')
  if (date) checkServerTime(date, sentAt)
  try {
    // With the function, reading takes several times as long.
    return JSON.parse(data, data.includes('null') ? withoutNulls : undefined)
  } catch {
    return undefined
  }
}
