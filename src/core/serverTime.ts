/**
 * How far this phone's clock is ahead of the server's, in milliseconds. What is said about orders and messages goes by the
 * server's: else a phone that is an hour ahead would find the time for a payment over.
 */
export const phoneClock = { ahead: 0 }

/** Now, in milliseconds since 1970, whatever this phone's clock says. */
export const serverTime = () => Date.now() - phoneClock.ahead
