import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { shortWork } from '../inTurn.ts'
import type { Account } from '../tables/people.ts'

const deriveNow = promisify<string, string, number, Buffer>(scrypt)
/** Slow on purpose, so it runs in Node's thread pool: other requests must not wait for a login. */
const derive = (password: string, salt: string) => shortWork(() => deriveNow(password, salt, 32))

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16).toString('hex')
  return `${salt}:${(await derive(password, salt)).toString('hex')}`
}

export async function isPassword(account: Account, password: string): Promise<boolean> {
  const [salt, hash] = account.password.split(':')
  if (!salt || !hash) return false
  return timingSafeEqual(Buffer.from(hash, 'hex'), await derive(password, salt))
}
