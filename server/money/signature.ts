import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import type { Store } from '../store/store.ts'

/** What one side signs and the other one checks. */
export type Signed = Record<string, string>

/** Made when it is first needed, and kept with the state: nothing secret stands in the code. */
export function secretOf({ tables }: Store, name: string): string {
  return (tables.secrets.get(name) ?? tables.secrets.put({ name, value: randomBytes(32).toString('hex') })).value
}

function signatureOf(values: Signed, secret: string): string {
  const keys = Object.keys(values).filter((key) => key !== 'sign')
  // As JSON: with plain separators, which a value may contain, one signature would fit other values, too.
  const text = JSON.stringify(keys.sort().map((key) => [key, values[key]]))
  return createHmac('sha256', secret).update(text).digest('hex')
}

export const sign = <Values extends Signed>(values: Values, secret: string): Values & { sign: string } => ({
  ...values,
  sign: signatureOf(values, secret),
})

export function isSigned(values: Signed, secret: string): boolean {
  const given = Buffer.from(values.sign ?? '')
  const right = Buffer.from(signatureOf(values, secret))
  return given.length === right.length && timingSafeEqual(given, right)
}
