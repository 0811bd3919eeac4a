/*
 * Decides from a photo's number which plate it uses and which figure, if any, goes with it. The
 * number gives a theme and a position among the photos of that theme, and the position picks a row
 * from the theme's table. `plateOf` and `planOf` read the same row, so the plate can be known
 * without choosing a figure.
 */
import { Chance } from './chance.ts'
import type { FigureName } from './figures.ts'
import type { GroundName } from './grounds.ts'
import { type PhotoTheme, themeOf, turnOf } from './photoNames.ts'

/** The pictures behind demo photos. Figures are drawn on grounds alone: the others are old photographs, and tables with things on them. */
export type PlateName =
  | GroundName
  | 'skyline'
  | 'alps'
  | 'alps-dawn'
  | 'allium'
  | 'allium-rose'
  | 'clouds'
  | 'walking-cat'
  | 'persimmon'
  | 'lemon'
  | 'tea'
  | 'camera'
  | 'tulip'
  | 'shell'

export interface PhotoPlan {
  plate: PlateName
  figure?: FigureName
}

/**
 * The figures are alternatives, of which a photo gets one. A plate may fill several rows of a
 * theme to appear more often, as `street-night` does for `city`.
 */
type Row = [plate: PlateName, ...figures: FigureName[]]

/** What each theme shows, one plate after the other. */
const plans: Record<PhotoTheme, Row[]> = {
  portrait: [
    ['sea-dusk', 'dress', 'hat', 'stroll'],
    ['wall-white', 'robe', 'umbrella', 'dress'],
    ['redwood', 'coat', 'dress', 'man'],
    ['room', 'dress', 'stroll', 'sitting'],
    ['lake-gold', 'hat', 'dress', 'sitting'],
    ['wall-red', 'robe', 'coat', 'hat'],
    ['street-night', 'umbrella', 'coat'],
    ['blossom', 'robe', 'dress', 'hat'],
    ['lake-mist', 'umbrella', 'robe', 'coat'],
    ['meadow', 'hat', 'dress'],
    ['bamboo', 'robe', 'dress'],
    ['sea-blue', 'dress', 'stroll'],
    ['street-day', 'stroll', 'coat', 'man'],
    ['wheat', 'hat', 'dress'],
    ['lake-day', 'sitting', 'hat', 'stroll'],
    ['flowers', 'dress', 'hat'],
    ['snow', 'coat', 'hiker'],
  ],
  couple: [
    ['sea-dusk', 'couple', 'lean'],
    ['redwood', 'lean', 'couple'],
    ['lake-gold', 'sitting-two', 'lean'],
    ['street-night', 'lean', 'couple'],
    ['lake-day', 'couple', 'sitting-two'],
    ['wheat', 'couple', 'lean'],
    ['sea-blue', 'lean', 'couple'],
    ['blossom', 'couple', 'lean'],
  ],
  family: [
    ['meadow', 'family', 'mother'],
    ['sea-day', 'family', 'mother'],
    ['redwood', 'mother', 'family'],
    ['wheat', 'family', 'mother'],
    ['lake-day', 'mother', 'family'],
    ['blossom', 'family', 'mother'],
    ['snow', 'mother', 'family'],
  ],
  wedding: [
    ['sea-dusk', 'wedding', 'bride'],
    ['wall-white', 'bride', 'wedding'],
    ['wheat', 'wedding', 'bride'],
    ['lake-mist', 'bride', 'wedding'],
    ['flowers', 'wedding', 'bride'],
    ['sea-day', 'wedding', 'bride'],
    ['room', 'bride', 'wedding'],
    ['redwood', 'wedding', 'bride'],
  ],
  graduation: [
    ['street-day', 'graduates', 'graduate'],
    ['sea-day', 'graduates', 'graduate'],
    ['wall-red', 'graduate', 'graduates'],
    ['meadow', 'graduates', 'graduate'],
    ['blossom', 'graduate', 'graduates'],
  ],
  business: [
    ['room', 'man', 'coat'],
    ['street-day', 'coat', 'man'],
    ['street-night', 'man', 'coat'],
    ['wall-white', 'man', 'coat'],
  ],
  travel: [
    ['alps-dawn'],
    ['sea-blue'],
    ['lake-mist', 'hiker'],
    ['snow', 'hiker'],
    ['lake-gold'],
    ['clouds'],
    ['sea-day', 'stroll'],
    ['lake-day'],
    ['meadow', 'hiker'],
    ['sea-grey', 'coat'],
    ['wheat'],
    ['alps'],
    ['sea-dusk'],
  ],
  city: [
    ['street-night'],
    ['skyline'],
    ['street-night', 'umbrella', 'coat'],
    ['skyline', 'man', 'coat'],
    ['street-night', 'coat'],
  ],
  still: [['persimmon'], ['tulip'], ['allium'], ['lemon'], ['camera'], ['tea'], ['shell'], ['allium-rose']],
  pet: [
    ['room', 'cat'],
    ['meadow', 'dog'],
    ['walking-cat'],
    ['sea-dusk', 'dog'],
    ['redwood', 'dog', 'cat'],
    ['wall-white', 'cat'],
  ],
}

function rowOf(photo: number): Row {
  const rows = plans[themeOf(photo)]
  // Photo 28 is a portrait with 9 portraits before it, so it takes row 9, `meadow`. Photo 53 has
  // 17 before it; the table has 17 rows, so it starts again at `sea-dusk`. The cast holds for
  // whole numbers from 0 up, as no theme has an empty table.
  return rows[turnOf(photo) % rows.length] as Row
}

export const plateOf = (photo: number): PlateName => rowOf(photo)[0]

/** What a photo shows follows from its number alone. */
export function planOf(photo: number): PhotoPlan {
  const [plate, ...figures] = rowOf(photo)
  // The seed contains the number, so a photo keeps its figure however often it is planned.
  // Reordering the figures of a row can change existing photos.
  return figures.length > 0 ? { plate, figure: new Chance(`figure ${photo}`).pick(figures) } : { plate }
}

/**
 * Tells whether at least one row of the theme uses one of the plates, not whether a certain photo
 * does. With no plates given it is false.
 */
export const hasPlate = (theme: PhotoTheme, plates: readonly PlateName[]) =>
  plans[theme].some(([plate]) => plates.includes(plate))
