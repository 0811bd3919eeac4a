import { useEffect, useState } from 'react'

/** The pause before the next code may be requested. */
const pauseSeconds = 60

/** Asks for a code and counts down until another one may be asked for. A request that failed ends the countdown. */
export function useCodeRequest(request: () => Promise<boolean>) {
  const [now, setNow] = useState(0)
  const [end, setEnd] = useState(0)
  const secondsLeft = Math.max(0, Math.round((end - now) / 1000))
  const isCounting = secondsLeft > 0

  useEffect(() => {
    if (!isCounting) return
    // Reads the clock, and does not count ticks: phones stop timers while the user reads the message in another app.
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
