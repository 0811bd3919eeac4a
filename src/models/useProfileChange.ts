import { useEffect, useEffectEvent } from 'react'
import { distinctUntilChanged, filter, map, skip } from 'rxjs'
import { sameContent } from '@/core/bloc/sameContent'
import { AppGlobals } from './AppGlobals'
import type { UserProfile } from './UserProfile'

/** What others see of the signed-in user wherever he appears. */
const publicPart = ({ username, nickname, photo_url, location, is_show_camerist }: UserProfile) => ({
  username,
  nickname,
  photo_url,
  location,
  is_show_camerist,
})

/** Hears when the signed-in user has a new name, face or place. What is drawn of him needs `useSubject`. */
export function useProfileChange(listener: (profile: ReturnType<typeof publicPart>) => void) {
  const onChange = useEffectEvent(listener)
  useEffect(() => {
    const subscription = AppGlobals.user
      .pipe(
        filter((user) => user !== undefined),
        map(publicPart),
        distinctUntilChanged((before, now) => sameContent(before, now)),
        skip(1),
      )
      .subscribe((profile) => onChange(profile))
    return () => subscription.unsubscribe()
  }, [])
}
