import { useEffect, useEffectEvent, useRef } from 'react'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import type { LocationResult } from '@/platform/map/LocationResult'
import { showToast } from '@/platform/showToast'

/** Asks where the phone is, when the page opens and at each call of the result. A page that has gone hears no answer. */
export function useCurrentLocation(onAnswer: (phone: LocationResult) => void): () => void {
  const latest = useRef(onAnswer)
  latest.current = onAnswer
  const isGone = useRef(false)

  const ask = async () => {
    const phone = await getCurrentLocation()
    if (isGone.current) return
    if (phone) latest.current(phone)
    else showToast('定位失败')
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
