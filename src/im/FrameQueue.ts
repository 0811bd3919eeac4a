import type { ChatFrame } from './ChatFrame'

interface Arrival {
  frames: ChatFrame[]
  /** Missed while the phone was offline. */
  offline: boolean
  /** Called when the frames have been handled. */
  done?: () => void
}

/** How many frames share a transaction, at most. */
const sliceSize = 50

/** Passes the received frames to `handle`, one slice after the other, in the order of arrival. */
export class FrameQueue {
  private arrivals: Arrival[] = []
  private working = false
  private ended = false

  constructor(private readonly handle: (frames: readonly ChatFrame[], offline: boolean) => Promise<void>) {}

  /** A frame that the server has just sent. */
  add(frame: ChatFrame, done?: () => void) {
    this.arrivals.push({ frames: [frame], offline: false, done })
    this.work()
  }

  addBatch(frames: readonly ChatFrame[], done: () => void) {
    for (let start = 0; start < frames.length; start += sliceSize) {
      this.arrivals.push({ frames: frames.slice(start, start + sliceSize), offline: true })
    }
    this.arrivals.push({ frames: [], offline: true, done })
    this.work()
  }

  /** Drops all frames that still wait. */
  end() {
    this.ended = true
    this.arrivals = []
  }

  private async work() {
    if (this.working) return
    this.working = true
    for (let next = this.takeSlice(); next; next = this.takeSlice()) {
      if (next.frames.length > 0) await this.handle(next.frames, next.offline)
      if (!this.ended) next.done?.()
    }
    this.working = false
  }

  /** The next arrival. Live frames that wait behind each other are taken together. */
  private takeSlice(): Arrival | undefined {
    const first = this.arrivals.shift()
    while (first && !first.offline && !first.done && first.frames.length < sliceSize) {
      const next = this.arrivals[0]
      if (!next || next.offline) break
      first.frames.push(...next.frames)
      first.done = next.done
      this.arrivals.shift()
    }
    return first
  }
}
