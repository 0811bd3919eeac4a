/*
 * Parts of drawn faces, on a canvas of 480 × 480 with the head around 240, 208. `H` stands for the colour of the hair.
 */

interface Hair {
  /** The hair behind the head; `front` is drawn over the forehead. */
  back: string
  /**
   * Drawn after face, ears and glasses, so it covers whatever it overlaps. `back` is drawn before
   * neck and clothes, so only what reaches past them and the head stays visible.
   */
  front: string
}

/**
 * An open outline from the left temple at 146, 206 over the crown to the right temple at 336, 206.
 * Each style that uses it adds relative curves for the hairline, which lead back to the left, and
 * closes the shape. Moving the right end therefore shifts all those hairlines.
 */
const scalp = 'M146 206C140 118 184 76 242 76s100 44 94 130'

/**
 * Only `H` in quotes becomes a colour. In path data, as in `H118`, it is the command for a
 * horizontal line and stays as it is. Lengths can be read against the chin at y 320: the long hair
 * reaches down to 372, the bob to about 300.
 */
export const womensHair: Hair[] = [
  {
    // long, parted in the middle
    back: '<path d="M138 214C124 112 178 66 241 66s116 48 102 148c-4 40 14 92 22 158H118c8-66 24-118 20-158Z" fill="H"/>',
    front: `<path d="${scalp}c-8-42-44-70-94-92-46 26-84 52-96 92Z" fill="H"/>`,
  },
  {
    // bob with a fringe
    back: '<path d="M132 222C118 112 176 64 241 64s122 50 108 158c-2 30 2 54-6 74-20 14-44 10-60 0H198c-18 10-40 14-60 0-8-20-4-44-6-74Z" fill="H"/>',
    front: `<path d="${scalp}c-6-16-10-28-20-38-44 10-112 10-150 0-10 10-16 22-18 38Z" fill="H"/>`,
  },
  {
    // bun
    back: '<circle cx="246" cy="60" r="36" fill="H"/><path d="M144 214C132 120 178 74 241 74s108 46 96 140c-8 22-30 30-46 30H190c-18 0-38-8-46-30Z" fill="H"/>',
    front: `<path d="${scalp}c-14-48-56-70-78-78-30 22-94 28-110 78Z" fill="H"/>`,
  },
  {
    // waves to one side
    back: '<path d="M136 216C120 110 178 62 243 64s118 54 104 150c12 30-8 44 6 74 12 28-6 46 8 76-34 14-64 6-84-12H204c-24 14-58 22-92 8 16-26-2-46 10-76 12-28-2-40 14-68Z" fill="H"/>',
    front: `<path d="${scalp}c-22-22-40-50-50-86-42 40-96 44-140 86Z" fill="H"/>`,
  },
  {
    // ponytail over the shoulder
    back: '<path d="M300 150c64 26 70 96 52 158-6 30-2 52-16 74-26-12-40-40-34-78 6-44 10-90-2-154Z" fill="H"/><path d="M144 212C132 120 178 72 241 72s108 48 96 140c-8 20-28 28-46 28H190c-18 0-38-8-46-28Z" fill="H"/>',
    front: `<path d="${scalp}c-16-40-30-62-66-84-18 34-90 42-124 84Z" fill="H"/>`,
  },
  {
    // short, swept back
    back: '<path d="M142 220C126 118 176 66 243 66s112 52 98 154c-4 22-18 34-30 40H172c-14-6-26-18-30-40Z" fill="H"/>',
    front: `<path d="${scalp}c-4-26-22-48-46-58-34 20-86 10-118 2-14 14-24 34-30 56Z" fill="H"/>`,
  },
]

/**
 * These fronts are written out in full, as they do not share the outline `scalp`. The curls are
 * circles given as x, y and radius: 232, 84, 32 reaches from y 52 to 116, across the crown at 92.
 * The hair gradient fits itself to the box of each shape, so every curl gets a light side of its
 * own.
 */
export const mensHair: Hair[] = [
  {
    // side parting
    back: '<path d="M146 204C136 116 180 74 242 74s106 42 96 130l-12 12H158Z" fill="H"/>',
    front:
      '<path d="M148 204c-16-82 22-140 98-140 66 0 104 50 90 140-6-20-12-36-26-52-44 2-100-4-128-22-10 26-26 40-34 74Z" fill="H"/>',
  },
  {
    // cropped
    back: '<path d="M150 200C142 122 184 82 242 82s100 40 92 118Z" fill="H"/>',
    front:
      '<path d="M152 200c-12-74 24-126 90-126s102 52 90 126c-6-22-10-36-20-50-40-16-100-16-140 0-10 14-14 28-20 50Z" fill="H"/>',
  },
  {
    // curls
    back: '<path d="M146 204C136 116 180 74 242 74s106 42 96 130Z" fill="H"/>',
    front: [
      [158, 164, 24],
      [164, 126, 28],
      [194, 98, 30],
      [232, 84, 32],
      [272, 92, 30],
      [304, 116, 28],
      [322, 154, 24],
      [212, 122, 26],
      [258, 118, 28],
      [292, 140, 20],
    ]
      .map(([x, y, radius]) => `<circle cx="${x}" cy="${y}" r="${radius}" fill="H"/>`)
      .join(''),
  },
  {
    // fringe
    back: '<path d="M142 214C130 114 178 68 242 68s112 46 100 146l-14 8H156Z" fill="H"/>',
    front:
      '<path d="M146 206c-14-84 26-140 96-140s110 56 96 140c-6-14-10-26-18-36-20 8-42 4-58-8-26 16-68 18-94 6-10 10-18 22-22 38Z" fill="H"/>',
  },
]

/** `C` is the colour of the clothes, `D` its darker tone, `S` the skin. */
export const clothes = [
  // round neck
  '<path d="M76 480c6-82 58-112 122-124 22 28 66 28 88 0 64 12 114 42 120 124Z" fill="C"/><path d="M196 356c22 32 68 32 90 0" fill="none" stroke="D" stroke-width="7" stroke-linecap="round"/>',
  // shirt
  '<path d="M74 480c6-84 58-112 124-126l44 46 42-46c66 14 118 42 124 126Z" fill="C"/><path d="M198 350l44 50-34 26-30-66Zm86 0-42 50 34 26 30-66Z" fill="D"/><path d="M242 402v78" stroke="D" stroke-width="4"/>',
  // high collar
  '<path d="M76 480c6-84 56-110 122-122v-26c26 12 62 12 88 0v26c64 12 116 38 122 122Z" fill="C"/><path d="M198 334c26 14 62 14 88 0v24c-26 14-62 14-88 0Z" fill="D"/>',
  // hood
  '<path d="M70 480c4-90 56-118 126-130 30 20 62 20 92 0 70 12 120 40 124 130Z" fill="C"/><path d="M152 372c20-34 60-34 90 10 30-44 68-44 90-10-20 40-60 52-90 46-32 6-70-8-90-46Z" fill="D"/><path d="M214 414v42m56-42v42" stroke="#fff" stroke-opacity=".7" stroke-width="5" stroke-linecap="round"/>',
  // straps
  '<path d="M98 480c4-58 34-92 78-108l22 34c22 22 68 22 88 0l20-34c46 16 76 50 80 108Z" fill="C"/>',
]

/**
 * The lenses are centred on the eyes, near 204 and 280 at y 214, so eyes and glasses have to move
 * together. Their faint fill lets the eyes show through. `drawFace` inserts these as they are,
 * without replacing letters, so colours must be written out here.
 */
export const glasses = [
  '<g fill="#fff" fill-opacity=".14" stroke="#3a3230" stroke-width="5"><circle cx="204" cy="214" r="25"/><circle cx="280" cy="214" r="25"/><path d="M229 210q13-8 26 0" fill="none"/></g>',
  '<g fill="#fff" fill-opacity=".1" stroke="#a98a4f" stroke-width="3.5"><rect x="178" y="194" width="52" height="38" rx="14"/><rect x="254" y="194" width="52" height="38" rx="14"/><path d="M230 208h24" fill="none"/></g>',
]
