/*
 * Draws a portrait as one SVG string, which sharp then turns into a JPEG. Colours, hair and
 * clothes are chosen first, by chance that starts from the name. The parts from `faceParts.ts`
 * hold letters in place of colours, and these are filled in before the parts enter the drawing.
 * Features and glasses are chosen last, while the SVG text is being put together.
 */
import sharp from 'sharp'
import { Chance } from './chance.ts'
import { clothes, glasses, mensHair, womensHair } from './faceParts.ts'

/**
 * `shade` also colours the neck and ears, and `blush` the nose and mouth as well as the cheeks.
 */
const skins: [skin: string, shade: string, blush: string][] = [
  ['#f6d3b8', '#e6b192', '#ee9a85'],
  ['#f2c8a6', '#dca57f', '#e38d74'],
  ['#fae0cc', '#ebbfa3', '#f0a494'],
  ['#dfa67d', '#c2845b', '#cf7a5c'],
  ['#b97e57', '#97603d', '#a85a3f'],
]
/**
 * The darkest colour stands here twice, so that it comes up more often than the others.
 */
const hairs = ['#2b2326', '#2b2326', '#3a2a26', '#4e342a', '#6e4630', '#8c5c3c', '#39333f', '#b78a5e']
/** Colours of the background (top and bottom) and of the clothes (light and dark). */
const moods: [upper: string, lower: string, cloth: string, dark: string][] = [
  ['#dcd3ee', '#b9aedb', '#f7f2ea', '#dccfbf'],
  ['#f9dcc8', '#f0b597', '#54487f', '#41376a'],
  ['#cfe3dc', '#93bfb1', '#e9785f', '#cb5c46'],
  ['#f7e6b8', '#eec878', '#3f5d6f', '#2f4856'],
  ['#cddff1', '#92b6d8', '#f4ead9', '#d8c8ae'],
  ['#f3ccd0', '#de98a2', '#38475c', '#2a3647'],
  ['#e5e0d8', '#bfb5a7', '#7c8c6b', '#647354'],
  ['#35405c', '#222a41', '#d9a15c', '#b98244'],
  ['#8fae9c', '#5f8673', '#f2e3cb', '#d6c1a1'],
  ['#e8b08f', '#c97f5d', '#faf3e8', '#ddcfbb'],
]

/** An illustrated portrait. The name decides on everything but `isMan`. */
export function drawFace(name: string, isMan: boolean, size: number): Promise<Buffer> {
  // Each choice below draws from this one object. Adding, dropping or moving a draw can change
  // those after it, and with them the faces of existing names.
  const chance = new Chance(name)
  const [upper, lower, cloth, dark] = chance.pick(moods)
  const [skin, shade, blush] = chance.pick(skins)
  const hair = chance.pick(hairs)
  const { back, front } = chance.pick(isMan ? mensHair : womensHair)
  // Men choose from the first four clothes only, so the order of that list matters. The quotes
  // belong to the search text: without them, the curve command `C` in the path data would be
  // replaced too.
  const wears = chance
    .pick(isMan ? clothes.slice(0, 4) : clothes)
    .replaceAll('"C"', `"${cloth}"`)
    .replaceAll('"D"', `"${dark}"`)
  const inHair = (part: string) => part.replaceAll('"H"', '"url(#hair)"')
  // Degrees around a point in the neck. Back hair and head get the same turn and so stay joined,
  // while neck and clothes remain upright.
  const turn = chance.between(-5, 5).toFixed(1)
  // Later shapes cover earlier ones: back hair, neck, clothes, ears, head, features, glasses,
  // front hair. Coordinates are for a canvas of 480 × 480, whatever `size` is.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 480 480" width="${size}" height="${size}">
  <linearGradient id="ground" x2=".3" y2="1"><stop stop-color="${upper}"/><stop offset="1" stop-color="${lower}"/></linearGradient>
  <linearGradient id="hair" x2=".6" y2="1"><stop stop-color="${lighter(hair)}"/><stop offset=".55" stop-color="${hair}"/></linearGradient>
  <linearGradient id="skin" x2="1" y2=".5"><stop offset=".3" stop-color="${skin}"/><stop offset="1" stop-color="${shade}"/></linearGradient>
  <radialGradient id="glow" cx=".26" cy=".2" r=".75"><stop stop-color="#fff" stop-opacity=".5"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
  <radialGradient id="blush"><stop stop-color="${blush}" stop-opacity=".5"/><stop offset="1" stop-color="${blush}" stop-opacity="0"/></radialGradient>
  <rect width="480" height="480" fill="url(#ground)"/><rect width="480" height="480" fill="url(#glow)"/>
  <g transform="translate(0 14)">
    <g transform="rotate(${turn} 242 340)">${inHair(back)}</g>
    <path d="M204 286h76v58c0 46-76 46-76 0Z" fill="${shade}"/>
    <path d="M150 372c30-8 54-16 54-34h76c0 18 24 26 54 34l-30 50H180Z" fill="${shade}"/>
    ${wears}
    <g transform="rotate(${turn} 242 340)">
      <ellipse cx="153" cy="222" rx="14" ry="22" fill="${shade}"/><ellipse cx="331" cy="222" rx="14" ry="22" fill="${shade}"/>
      <path d="${isMan ? manHead : womanHead}" fill="url(#skin)"/>
      <circle cx="188" cy="250" r="26" fill="url(#blush)"/><circle cx="296" cy="250" r="26" fill="url(#blush)"/>
      ${features(chance, isMan, hair, blush)}
      ${chance.is(0.24) ? chance.pick(glasses) : ''}
      ${inHair(front)}
    </g>
  </g></svg>`
  return sharp(Buffer.from(svg)).jpeg({ quality: 88 }).toBuffer()
}

/**
 * Both outlines run from x 154 to 330 with the crown at y 92, so the same ears, hair and glasses
 * fit either head.
 */
const womanHead = 'M154 194c0-66 36-102 88-102s88 36 88 102c0 70-38 126-88 126s-88-56-88-126Z'
const manHead =
  'M154 190c0-64 36-98 88-98s88 34 88 98c0 40-6 70-20 92-16 24-42 42-68 42s-52-18-68-42c-14-22-20-52-20-92Z'

function features(chance: Chance, isMan: boolean, hair: string, blush: string): string {
  const eyes = chance.pick([
    '<path d="M190 214q14-13 29 0M265 214q14-13 29 0" fill="none"/>',
    '<path d="M190 212q14 12 29 0M265 212q14 12 29 0" fill="none"/>',
    '<circle cx="205" cy="214" r="6.5" fill="#2a2224" stroke="none"/><circle cx="279" cy="214" r="6.5" fill="#2a2224" stroke="none"/><path d="M190 209q14-12 30-1M264 208q15-11 30 1" fill="none" stroke-width="4"/>',
  ])
  // Only the shape that ends in `Z` is an open mouth and gets filled; the others stay lines.
  const mouth = chance.pick(['M224 277q18 13 36 0', 'M220 274q22 22 44 0q-22 7-44 0Z', 'M226 279q16 6 32 0'])
  return `<g stroke="#2a2224" stroke-width="5" stroke-linecap="round">${eyes}</g>
    <path d="M186 190q17-${isMan ? 7 : 11} 34-2M264 188q17-${isMan ? 9 : 13} 34 2" fill="none" stroke="${hair}" stroke-width="${isMan ? 8 : 5}" stroke-linecap="round" opacity=".85"/>
    <path d="M243 218c2 12 8 20 5 27q-5 5-13 3" fill="none" stroke="${blush}" stroke-width="4.5" stroke-linecap="round" opacity=".75"/>
    <path d="${mouth}" fill="${blush}" stroke="#b0524a" stroke-width="4.5" stroke-linecap="round" stroke-linejoin="round" ${mouth.endsWith('Z') ? '' : 'fill-opacity="0"'}/>`
}

/** Where light falls on the hair. */
function lighter(colour: string): string {
  // Needs the form `#rrggbb`. Each channel moves a fifth of the way to 255: `#2b2326` is 43, 35,
  // 38 and becomes `rgb(85 79 81)`.
  const parts = [1, 3, 5].map((from) => Number.parseInt(colour.slice(from, from + 2), 16))
  return `rgb(${parts.map((part) => Math.round(part + (255 - part) * 0.2)).join(' ')})`
}
