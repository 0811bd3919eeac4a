import { demoSize } from '../drawing/demoPicture.ts'
import { type PhotoTheme, photoName, themeOf } from '../drawing/photoNames.ts'
import { hasPlate, type PlateName, plateOf } from '../drawing/photoPlan.ts'

/** The scenes in which each photographer takes pictures. Photographers who are missing here use all of them. */
const haunts: Record<string, PlateName[]> = {
  '100000201': ['lake-gold', 'lake-mist', 'lake-day', 'redwood', 'blossom', 'meadow', 'room'],
  '100000203': ['snow', 'alps', 'alps-dawn', 'bamboo', 'meadow', 'lake-mist', 'room'],
  '100000204': ['wall-red', 'street-day', 'snow', 'redwood', 'lake-day', 'lake-gold', 'room'],
  '100000205': ['sea-dusk', 'sea-blue', 'sea-day', 'sea-grey', 'street-day', 'room'],
  '100000206': ['lake-gold', 'lake-day', 'wheat', 'flowers', 'alps-dawn', 'redwood', 'meadow'],
  '100000207': ['street-day', 'street-night', 'skyline', 'wall-white', 'room'],
  '100000208': ['sea-blue', 'sea-grey', 'street-night', 'skyline', 'room'],
  '100000209': ['wall-red', 'blossom', 'street-night', 'wall-white', 'alps', 'lake-gold', 'wheat'],
  '100000210': ['sea-dusk', 'sea-day', 'sea-grey', 'redwood', 'wheat'],
  '100000211': ['wall-white', 'lake-mist', 'bamboo', 'street-night', 'lake-gold'],
  '100000212': ['street-night', 'skyline', 'street-day', 'lake-mist', 'blossom', 'room'],
}

function isLandscape(photo: number): boolean {
  const { width, height } = demoSize(photoName(photo))
  return width > height
}

export interface PhotoWishes {
  /** The scene of the photo. Without it, one of the photographer's. */
  plate?: PlateName
  /** Landscape or portrait format, for pages that crop it to that. */
  isWide?: boolean
}

/** Gives out the numbers of photos, each once, by theme, scene and format. */
export function photoRoll() {
  const next = new Map<string, number>()
  const taken = new Set<number>()
  return (photographer: string, theme: PhotoTheme, { plate, isWide }: PhotoWishes = {}): number => {
    const plates = plate ? [plate] : (haunts[photographer] ?? [])
    const isChoosy = hasPlate(theme, plates)
    const fits = (photo: number) =>
      themeOf(photo) === theme &&
      !taken.has(photo) &&
      (!isChoosy || plates.includes(plateOf(photo))) &&
      (isWide === undefined || isWide === isLandscape(photo))
    const key = `${theme} ${plate ?? photographer} ${isWide}`
    let photo = next.get(key) ?? 1
    while (!fits(photo)) photo++
    taken.add(photo)
    next.set(key, photo + 1)
    return photo
  }
}
