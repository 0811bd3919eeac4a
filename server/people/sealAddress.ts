import { createHmac } from 'node:crypto'
import { secretOf } from '../store/secretOf.ts'
import type { Store } from '../store/store.ts'

/**
 * Makes a hash of an IP address safe to store. There are so few addresses that whoever reads a plain hash finds the right one by trying
 * them all.
 */
export const sealAddress = (store: Store, hash: string) =>
  createHmac('sha256', secretOf(store, 'addresses')).update(hash).digest('base64url')

/** As earlier versions stored them. */
export const isPlainHash = (hash: string) => /^[0-9a-f]{16,}$/.test(hash)
