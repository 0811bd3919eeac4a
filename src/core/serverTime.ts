/**
 * How far this phone's clock is ahead of the server's, in milliseconds. Times of orders and messages go by the server's clock:
 * else the time for a payment would already be over on a phone that is an hour ahead.
 */
export const phoneClock = { ahead: 0 }

/** Now, in milliseconds since 1970, whatever this phone's clock says. */
export const serverTime = () => Date.now() - phoneClock.ahead
