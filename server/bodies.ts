import { makeRoom } from './callers.ts'
import { inTurn } from './inTurn.ts'

/** Enough for every form of the app. */
export const usualBody = 64 * 1024
/** For requests with a long text, a poster, or a list of all photos of an order. */
export const longBody = 4 * 1024 * 1024

/**
 * How many separators (colons and commas) a JSON body may have. The largest real form has 40,000: 5000 chosen photos with a note each, and
 * the choice that they replace.
 */
const mostSigns = { usual: 5000, long: 45_000 }
/** How deep lists and objects may be nested. */
const mostLevels = 20

/**
 * Reads a JSON body. One that is invalid, or has too many separators or levels, counts as `{}`: a deeply nested one takes seconds to parse,
 * and would block the event loop.
 */
export function readJson(body: string): unknown {
  if (body === '' || !isPlain(body)) return {}
  try {
    return JSON.parse(body)
  } catch {
    return {}
  }
}

/** Whether a body keeps to the limits above. What is inside of strings does not count. */
function isPlain(body: string): boolean {
  const most = mostSigns[body.length > usualBody ? 'long' : 'usual']
  let signs = 0
  let level = 0
  for (let place = 0; place < body.length && signs <= most && level <= mostLevels; place++) {
    const sign = body[place]
    if (sign === '"') place = endOfText(body, place)
    else if (sign === '[' || sign === '{') level++
    else if (sign === ']' || sign === '}') level--
    else if (sign === ':' || sign === ',') signs++
  }
  return signs <= most && level <= mostLevels
}

function endOfText(body: string, start: number): number {
  for (let end = body.indexOf('"', start + 1); end > 0; end = body.indexOf('"', end + 1)) {
    let before = end
    while (body[before - 1] === '\\') before--
    if ((end - before) % 2 === 0) return end
  }
  return body.length
}

/** Most pairs in a form: the forms of the app name each key once. */
const mostPairs = 1000

/** Reads a URL-encoded form. One with too many pairs counts as `{}`, too. */
export const readForm = (body: string): unknown =>
  body.split('&', mostPairs + 1).length > mostPairs ? {} : Object.fromEntries(new URLSearchParams(body))

const inOrder = inTurn(1)

/** Reads long bodies one at a time, and yields to the event loop after each: fifty that arrive at once would block it for a second. */
export const readLong = (body: string, read: (body: string) => unknown) =>
  inOrder(async () => {
    const start = performance.now()
    const value = read(body)
    await makeRoom(start)
    return value
  })
