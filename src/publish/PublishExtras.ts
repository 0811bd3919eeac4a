import { useEffect, useEffectEvent } from 'react'
import { decimalText } from '@/core/decimalText'
import { listOf, record, recordOf, text } from '@/models/decodeRecord'
import { StaffCandidate } from '@/models/StaffCandidate'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import type { LocationResult } from '@/platform/map/LocationResult'

/** What an author can add to an entry: tags, a place, and mentioned friends. */
export class PublishExtras extends recordOf({
  tags: listOf(text),
  /** Empty: the author wants no place. Undefined: none chosen yet, so the phone's location may fill it in. */
  place_name: text,
  /** Longitude first. */
  place_lal: text,
  friends: listOf(record(StaffCandidate)),
}) {
  /** Adds the tag of the circle from which the page was opened, also to a draft that was begun elsewhere. */
  withTag(tag: string | undefined): PublishExtras {
    return tag ? PublishExtras.of({ ...this, tags: [...new Set([...(this.tags ?? []), tag])] }) : this
  }

  /** As the server expects them. A place needs both its name and its coordinates. */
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

const coordinates = ({ position }: LocationResult) =>
  position ? `${decimalText(position.longitude)},${decimalText(position.latitude)}` : ''

export const placeExtras = (place: LocationResult): Partial<PublishExtras> => ({
  place_name: place.title ?? '',
  place_lal: coordinates(place),
})

/** Fills in the phone's location, unless the user has chosen a place before it is known. */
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
