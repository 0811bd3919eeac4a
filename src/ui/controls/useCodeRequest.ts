import { useEffect, useState } from 'react'

/** Before the next code may be asked for. */
const pauseSeconds = 60

/** Asks for a code and counts down until another one may be asked for. A request that failed ends the countdown. */
export function useCodeRequest(request: () => Promise<boolean>) {
  const [now, setNow] = useState(0)
  const [end, setEnd] = useState(0)
  const secondsLeft = Math.max(0, Math.round((end - now) / 1000))
  const isCounting = secondsLeft > 0

  useEffect(() => {
    if (!isCounting) return
    // By the clock: a phone stops the timers of a page whose user reads the message in another app.
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [isCounting])

  const requestCode = async () => {
    const start = Date.now()
    const ownEnd = start + pauseSeconds * 1000
    setNow(start)
    setEnd(ownEnd)
    if (!(await request())) setEnd((current) => (current === ownEnd ? 0 : current))
  }

  return { requestCode, secondsLeft, isCounting, hasSent: end > 0 }
}
