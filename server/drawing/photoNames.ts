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

export const photoName = (photo: number) => `photo-${String(photo).padStart(3, '0')}.jpg`

/** Hands out the numbers of photos by theme, each once. */
export function photoRoll() {
  const next = new Map<PhotoTheme, number>()
  return (theme: PhotoTheme): number => {
    let photo = next.get(theme) ?? 1
    while (themeOf(photo) !== theme) photo++
    next.set(theme, photo + 1)
    return photo
  }
}
