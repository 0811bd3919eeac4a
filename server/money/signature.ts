import { createHmac, timingSafeEqual } from 'node:crypto'

/** What one side signs and the other one checks. */
export type Signed = Record<string, string>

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
