import { useEffect, useEffectEvent } from 'react'
import { listOf, record, recordOf, text } from '@/models/decodeRecord'
import { StaffCandidate } from '@/models/StaffCandidate'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import type { LocationResult } from '@/platform/map/LocationResult'

/** What a publisher may add to an entry: tags, a place, and whom it mentions. */
export class PublishExtras extends recordOf({
  tags: listOf(text),
  /** Empty when its author wants none. */
  place_name: text,
  /** Longitude first. */
  place_lal: text,
  friends: listOf(record(StaffCandidate)),
}) {
  /** Opened from a circle, it is for that one, also when it was begun elsewhere. */
  withTag(tag: string | undefined): PublishExtras {
    return tag ? PublishExtras.of({ ...this, tags: [...new Set([...(this.tags ?? []), tag])] }) : this
  }

  /** As the server takes them. Without both its parts there is no place. */
  get request() {
    const { tags = [], friends = [], place_name = '', place_lal = '' } = this
    const hasPlace = place_name !== '' && place_lal !== ''
    return {
      tags,
      at_friend: friends.map(({ username = '' }) => username),
      place_name: hasPlace ? place_name : '',
      place_lal: hasPlace ? place_lal : null,
    }
  }
}

const coordinates = ({ position }: LocationResult) => (position ? `${position.longitude},${position.latitude}` : '')

export const placeExtras = (place: LocationResult): Partial<PublishExtras> => ({
  place_name: place.title ?? '',
  place_lal: coordinates(place),
})

/** Begins with the place where the phone is, unless its user has chosen one by the time that it is known. */
export function useCurrentPlace(hasChosen: () => boolean, take: (place: Partial<PublishExtras>) => void) {
  const offer = useEffectEvent((place: LocationResult | undefined) => {
    if (place?.title && !hasChosen()) take(placeExtras(place))
  })
  useEffect(() => {
    let isHere = true
    getCurrentLocation().then((place) => isHere && offer(place))
    return () => {
      isHere = false
    }
  }, [])
}
