/** A person or group seen from behind, as a picture with three lights in its channels: see `placeFigure`. */
export interface Figure {
  /** Metres from the lower to the upper edge of the picture. Animals are seen from nearer by, so they count as taller. */
  height: number
}

export const figures = {
  dress: { height: 1.82 },
  hat: { height: 1.82 },
  stroll: { height: 1.82 },
  coat: { height: 1.82 },
  robe: { height: 2.14 },
  umbrella: { height: 2.14 },
  man: { height: 1.82 },
  hiker: { height: 1.82 },
  sitting: { height: 1.27 },
  couple: { height: 1.82 },
  lean: { height: 1.82 },
  'sitting-two': { height: 1.27 },
  wedding: { height: 1.82 },
  bride: { height: 1.82 },
  family: { height: 1.82 },
  mother: { height: 1.82 },
  graduate: { height: 2.14 },
  graduates: { height: 2.14 },
  cat: { height: 1.3 },
  dog: { height: 1.4 },
} as const satisfies Record<string, Figure>

export type FigureName = keyof typeof figures
