const longestDelay = 600_000

const ReconnectBackoff = {
  /** 2, 4, 8 … 512 seconds, then ten minutes each time. */
  delayFor: (attempt: number) => Math.min(2 ** Math.max(attempt, 1) * 1000, longestDelay),
}

/** Reconnects with exponential backoff. */
export class ReconnectScheduler {
  private attempt = 0
  private timer: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly connect: () => void) {}

  /** Stops the retries: the connection is up, or other code will open it. After the next loss they begin with the shortest delay. */
  channelActive() {
    clearTimeout(this.timer)
    this.attempt = 0
  }

  channelInactive() {
    clearTimeout(this.timer)
    this.timer = setTimeout(this.connect, ReconnectBackoff.delayFor(++this.attempt))
  }
}
