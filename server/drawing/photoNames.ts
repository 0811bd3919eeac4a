/** What a demo photo shows. */
export type PhotoTheme =
  'portrait' | 'couple' | 'family' | 'wedding' | 'graduation' | 'business' | 'travel' | 'city' | 'still' | 'pet'

/** The themes take turns, so that photos with neighbouring numbers look different. */
const turns: PhotoTheme[] = [
  ...(['portrait', 'travel', 'still', 'portrait', 'couple'] as const),
  ...(['city', 'portrait', 'wedding', 'portrait', 'family'] as const),
  ...(['travel', 'portrait', 'still', 'graduation', 'portrait'] as const),
  ...(['city', 'couple', 'portrait', 'pet', 'travel'] as const),
  ...(['portrait', 'wedding', 'still', 'business', 'family'] as const),
]

export function themeOf(photo: number): PhotoTheme {
  return turns[photo % turns.length] ?? 'travel'
}

/** For each turn: how many of the same theme come before it, and how many there are in all. */
const places = turns.map((theme, index) => ({
  before: turns.slice(0, index).filter((other) => other === theme).length,
  all: turns.filter((other) => other === theme).length,
}))

/** How many photos of the same theme come before this one. */
export function turnOf(photo: number): number {
  const { before, all } = places[photo % turns.length] ?? { before: 0, all: 1 }
  return Math.floor(photo / turns.length) * all + before
}

export const photoName = (photo: number) => `photo-${String(photo).padStart(3, '0')}.jpg`
