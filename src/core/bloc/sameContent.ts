/** A record with a comparison of its own: feed entries compare by id. */
interface Comparable {
  equals(other: unknown): boolean
}

const isComparable = (value: object): value is Comparable => typeof (value as Partial<Comparable>).equals === 'function'

const isPlain = (value: object) => {
  const prototype = Object.getPrototypeOf(value)
  return prototype === Object.prototype || prototype === null
}

const sameKeys = (a: object, b: object) => {
  const keys = Object.keys(a)
  return (
    keys.length === Object.keys(b).length &&
    keys.every((key) => key in b && sameValue(a[key as keyof typeof a], b[key as keyof typeof b]))
  )
}

const sameMap = (a: Map<unknown, unknown>, b: Map<unknown, unknown>) =>
  a.size === b.size && [...a].every(([key, value]) => b.has(key) && sameValue(value, b.get(key)))

/** Compares lists, maps and plain objects by content, records by `equals` or identity. */
function sameValue(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((item, index) => sameValue(item, b[index]))
  }
  if (a instanceof Map && b instanceof Map) return sameMap(a, b)
  if (isComparable(a)) return a.equals(b)
  return isPlain(a) && isPlain(b) && sameKeys(a, b)
}

/**
 * Same class and equal fields. A missing field equals one that is set to undefined.
 */
export function sameContent(a: object, b: object): boolean {
  if (a === b) return true
  if (a.constructor !== b.constructor) return false
  const keys = new Set([...Object.keys(a), ...Object.keys(b)])
  return [...keys].every((key) => sameValue(a[key as keyof typeof a], b[key as keyof typeof b]))
}
