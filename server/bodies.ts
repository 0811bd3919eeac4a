import { makeRoom } from './callers.ts'
import { inTurn } from './inTurn.ts'

/** Enough for every form of the app. */
export const usualBody = 64 * 1024
/** For requests with a long text, a poster, or a list of all photos of an order. */
export const longBody = 2 * 1024 * 1024

/** Colons and commas: 5000 photos, each with a wish, have 20,000. */
const mostSigns = { usual: 5000, long: 25_000 }
/** Of lists and objects within each other. */
const mostLevels = 20

/** What is no JSON counts as nothing, and so do lists within lists by the thousand: they take seconds, and everybody would wait. */
export function readJson(body: string): unknown {
  if (body === '' || !isPlain(body)) return {}
  try {
    return JSON.parse(body)
  } catch {
    return {}
  }
}

/** Texts may be as long as they like, and hold any sign. */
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

/** Each key stands there once. */
const mostPairs = 1000

/** What browsers send as a form. One with keys by the thousand counts as nothing, too. */
export const readForm = (body: string): unknown =>
  body.split('&', mostPairs + 1).length > mostPairs ? {} : Object.fromEntries(new URLSearchParams(body))

const inOrder = inTurn(1)

/** Fifty long bodies that arrive at once would take a second. So others are answered between each of them and the next. */
export const readLong = (body: string, read: (body: string) => unknown) =>
  inOrder(async () => {
    const start = performance.now()
    const value = read(body)
    await makeRoom(start)
    return value
  })
