/** A colour as factors of red, green and blue. */
export type Light = readonly [red: number, green: number, blue: number]

/** Where a photo is taken. */
export interface Ground {
  /** Distance of the horizon from the top of the picture. */
  horizon: number
  /** Light from the front, and from behind. */
  soft: Light
  rim: Light
  /** Wet ground mirrors a figure; high grass hides its feet. */
  surface: 'dry' | 'wet' | 'grass'
  /** Where the water ends, from the top of the picture. No figure stands further away. */
  shore?: number
}

const ground = (
  horizon: number,
  soft: Light,
  rim: Light,
  surface: Ground['surface'] = 'dry',
  shore?: number,
): Ground => ({ horizon, soft, rim, surface, shore })

export const grounds = {
  'sea-dusk': ground(0.47, [0.62, 0.5, 0.46], [1.1, 0.68, 0.36], 'wet', 0.82),
  'sea-blue': ground(0.47, [0.55, 0.5, 0.6], [0.75, 0.55, 0.62], 'wet', 0.82),
  'sea-grey': ground(0.47, [0.72, 0.74, 0.76], [0.5, 0.54, 0.58], 'wet', 0.82),
  'sea-day': ground(0.47, [0.95, 0.92, 0.88], [0.45, 0.55, 0.62], 'wet', 0.82),
  'lake-gold': ground(0.45, [0.6, 0.46, 0.36], [1, 0.66, 0.36], 'dry', 0.83),
  'lake-mist': ground(0.45, [0.62, 0.64, 0.63], [0.5, 0.54, 0.54], 'dry', 0.83),
  'lake-day': ground(0.45, [0.85, 0.84, 0.8], [0.42, 0.5, 0.56], 'dry', 0.83),
  wheat: ground(0.4, [0.74, 0.58, 0.42], [1.1, 0.76, 0.38], 'grass'),
  meadow: ground(0.4, [0.9, 0.9, 0.84], [0.5, 0.6, 0.5], 'grass'),
  flowers: ground(0.4, [0.72, 0.6, 0.62], [0.9, 0.6, 0.58], 'grass'),
  snow: ground(0.5, [0.72, 0.66, 0.68], [0.95, 0.74, 0.62]),
  bamboo: ground(0.48, [0.56, 0.62, 0.42], [0.66, 0.78, 0.46]),
  redwood: ground(0.48, [0.72, 0.54, 0.36], [1.05, 0.74, 0.4]),
  blossom: ground(0.48, [0.84, 0.76, 0.76], [0.7, 0.58, 0.6]),
  'street-night': ground(0.54, [0.34, 0.27, 0.3], [1, 0.58, 0.42], 'wet'),
  'street-day': ground(0.47, [0.8, 0.8, 0.7], [0.66, 0.72, 0.54]),
  'wall-red': ground(0.54, [0.95, 0.82, 0.7], [0.5, 0.22, 0.16]),
  'wall-white': ground(0.54, [0.9, 0.86, 0.8], [0.4, 0.42, 0.46]),
  room: ground(0.54, [0.66, 0.58, 0.5], [0.62, 0.52, 0.42]),
} as const satisfies Record<string, Ground>

export type GroundName = keyof typeof grounds
