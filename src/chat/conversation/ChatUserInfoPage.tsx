/*
 * A button starts a count of seconds in `CountdownTicker`, and the page turns the ticks into the
 * seconds left.
 */
import { BehaviorSubject } from 'rxjs'
import { useOwned } from '@/core/bloc/useBloc'
import { useSubject } from '@/core/useSubject'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './ChatUserInfoPage.module.css'

const total = 10

/** Counts ten seconds. */
class CountdownTicker {
  readonly ticks = new BehaviorSubject(0)
  private timer: ReturnType<typeof setInterval> | undefined

  /** Restarts a countdown that is running. */
  start() {
    // Otherwise the old timer would go on beside the new one, and the count would run twice as
    // fast.
    this.close()
    this.ticks.next(0)
    this.timer = setInterval(() => {
      this.ticks.next(this.ticks.value + 1)
      if (this.ticks.value === total) this.close()
    }, 1000)
  }

  close() {
    clearInterval(this.timer)
  }
}

/** A countdown. Not in use yet: no page opens it. */
export function ChatUserInfoPage() {
  const ticker = useOwned(() => new CountdownTicker())
  // After 3 ticks 7 are left. Both 10, before the start, and 0, at the end, divide by `total`
  // without a rest, so both show the word for starting.
  const left = useSubject(ticker.ticks, (ticks) => total - ticks)
  return (
    <PageScaffold bar={<CommonAppBar title="用户信息" />}>
      <button type="button" className={styles.countdown} onClick={() => ticker.start()}>
        {left % total === 0 ? '开始' : left}
      </button>
    </PageScaffold>
  )
}
