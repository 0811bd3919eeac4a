import { useEffect, useEffectEvent, useRef } from 'react'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import type { LocationResult } from '@/platform/map/LocationResult'
import { showToast } from '@/platform/showToast'

/**
 * Asks for the phone's location when the page opens, and whenever the returned function is called. `phone` is undefined if the question
 * has failed, which a toast tells. Answers after the page has closed are dropped.
 */
export function useCurrentLocation(onAnswer: (phone: LocationResult | undefined) => void): () => void {
  const latest = useRef(onAnswer)
  latest.current = onAnswer
  const isGone = useRef(false)

  const ask = async () => {
    const phone = await getCurrentLocation()
    if (isGone.current) return
    if (!phone) showToast('定位失败')
    latest.current(phone)
  }
  const begin = useEffectEvent(ask)
  useEffect(() => {
    isGone.current = false
    begin()
    return () => {
      isGone.current = true
    }
  }, [])
  return ask
}
