import { useEffect, useEffectEvent } from 'react'
import { distinctUntilChanged, filter, map, skip } from 'rxjs'
import { sameContent } from '@/core/bloc/sameContent'
import { AppGlobals } from './AppGlobals'
import type { UserProfile } from './UserProfile'

/** The fields of the signed-in user that appear wherever others see this user. */
const publicPart = ({ username, nickname, photo_url, location, is_show_camerist }: UserProfile) => ({
  username,
  nickname,
  photo_url,
  location,
  is_show_camerist,
})

/** Calls `listener` when the name, avatar, place or certification of the signed-in user changes. To draw these, use `useSubject`. */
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
