import { day, midnightBefore } from '../clock.ts'
import type { Ticket } from '../tables/money.ts'

/** The coupon that each new account gets. It is valid for a year. */
export const welcomeTicket = (id: string, username: string, now: number): Ticket => ({
  id,
  username,
  title: '新人礼券',
  expiresAt: midnightBefore(now + 366 * day) - 1000,
  picture: 'files/seed/ticket-1.jpg',
})
