/** Enough for every form of the app. */
export const usualBody = 64 * 1024
/** For requests with a long text, a poster, or a list of all photos of an order. */
export const longBody = 2 * 1024 * 1024

/** Brackets, colons and commas: a list of 5000 photos has half as many. */
const mostSigns = 50_000

/** What is no JSON counts as nothing, and so do thousands of lists within lists: they take seconds, and everybody would wait. */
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
  let signs = 0
  for (let place = 0; place < body.length && signs <= mostSigns; place++) {
    const sign = body[place]
    if (sign === '"') place = endOfText(body, place)
    else if (sign === '[' || sign === '{' || sign === ':' || sign === ',') signs++
  }
  return signs <= mostSigns
}

function endOfText(body: string, start: number): number {
  for (let end = body.indexOf('"', start + 1); end > 0; end = body.indexOf('"', end + 1)) {
    let before = end
    while (body[before - 1] === '\\') before--
    if ((end - before) % 2 === 0) return end
  }
  return body.length
}
