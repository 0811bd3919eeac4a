/*
 * Draws one map tile as SVG text from the shapes and labels of the map. `drawTile` chooses the
 * layers by zoom, `shapesOn` has each cut to the tile and turned into paths, and `drawLabel` adds
 * the names last, on top. Coordinates inside the SVG are quarter pixels: the extent of the
 * cutters, the `viewBox` and every size multiplied by `scale` have to agree, or shapes and labels
 * drift apart.
 */
import GeoJsonTiles from 'geojson-vt'
import { html } from '../pages/html.ts'
import { dotRise, type Label, labelsOn } from './labels.ts'
import { tileSize } from './projection.ts'
import { readShapes, type Shapes } from './shapes.ts'

/** Lines are drawn four times as finely as a pixel. */
const scale = 4

const tints = ['#f8f1e2', '#eaf2e4', '#f9ebe3', '#e9eff5', '#f2ecf5', '#f7f4d9']
const colors = { water: '#cfe4ee', land: '#f1f1ee', border: '#ffffff', province: '#b9aedb', city: '#cfc6e6' }

/**
 * `paint-order:stroke` puts the white outline behind the letters, so that names stay readable over
 * borders.
 */
const style = `
text{font-family:"PingFang SC","Noto Sans SC","Noto Sans CJK SC",sans-serif;text-anchor:middle;paint-order:stroke;stroke:#fff;stroke-width:${3 * scale};stroke-linejoin:round}
.province{fill:#54487f;font-weight:500;letter-spacing:${scale}}
.city{fill:#474350;font-weight:500}
.district{fill:#8a8494}
.place{fill:#5d6f86}
.dot{fill:#81a5cf;stroke:#fff;stroke-width:${scale}}`

type Layer = keyof Shapes

/**
 * One cutter per layer, made on first use and kept as long as the process runs.
 */
const cutters = new Map<Layer, GeoJsonTiles>()

function cutterOf(layer: Layer): GeoJsonTiles {
  // The buffer of 32 units is 8 pixels beyond each edge, so that the outlines of shapes cut there
  // fall outside the visible tile.
  const cutter =
    cutters.get(layer) ?? new GeoJsonTiles(readShapes()[layer], { maxZoom: 15, extent: tileSize * scale, buffer: 32 })
  cutters.set(layer, cutter)
  return cutter
}

/** SVG path data, in relative coordinates because they are shorter. */
function pathOf(lines: readonly (readonly (readonly [number, number])[])[], isClosed: boolean): string {
  return lines
    .map((line) => {
      // Each line starts again from 0, 0, which makes its `M` absolute. The points 10,20 and 13,18
      // become `M10 20l3 -2`.
      let [lastX, lastY] = [0, 0]
      const steps = line.map(([x, y], index) => {
        const step = `${index ? 'l' : 'M'}${x - lastX} ${y - lastY}`
        lastX = x
        lastY = y
        return step
      })
      return steps.join('') + (isClosed ? 'z' : '')
    })
    .join('')
}

/** The shapes of a layer on a tile, each as the attributes of a path. */
function shapesOn(layer: Layer, [zoom, x, y]: TilePlace, look: (tint: number) => string): string {
  // A tile without features of this layer adds nothing, and what was painted before shows through.
  const features = cutterOf(layer).getTile(zoom, x, y)?.features ?? []
  return features
    .map((feature) => {
      // Type 1 is a point, which has no path; type 3 is a polygon, whose rings are closed.
      if (feature.type === 1) return ''
      return `<path ${look(Number(feature.tags?.tint))} d="${pathOf(feature.geometry, feature.type === 3)}"/>`
    })
    .join('')
}

const outline = (color: string, width: number) => () =>
  `fill="none" stroke="${color}" stroke-width="${width * scale}" stroke-linejoin="round"`

function drawLabel(label: Label, [, column, row]: TilePlace): string {
  // Labels are placed in pixels of the whole map at this zoom; subtracting the tile's corner makes
  // them relative to it.
  const x = Math.round((label.x - column * tileSize) * scale)
  const y = Math.round((label.y - row * tileSize) * scale)
  const text = (down: number) =>
    `<text class="${label.kind}" x="${x}" y="${y + down * scale}" font-size="${label.size * scale}">${html`${label.text}`.text}</text>`
  // SVG places text by its baseline. Moving it down by 0.36 of the size centres the name on its
  // point: 3.6 pixels for size 10. A place has its dot there instead, with the name below.
  if (label.kind !== 'place') return text(label.size * 0.36)
  return `<circle class="dot" cx="${x}" cy="${y - dotRise * scale}" r="${3 * scale}"/>${text(9)}`
}

type TilePlace = readonly [zoom: number, x: number, y: number]

/** A tile of the map as SVG. Details grow with the zoom: provinces, then cities, then districts. */
export function drawTile(...place: TilePlace): string {
  const [zoom] = place
  // Zoom 5 still shows provinces, 6 to 8 cities, and 9 and above districts.
  const detail = zoom < 6 ? 'provinces' : zoom < 9 ? 'cities' : 'districts'
  const filled = (tint: number) => `fill="${tints[tint]}" stroke="${colors.border}" stroke-width="${scale}"`
  const side = tileSize * scale
  // Later entries cover earlier ones, so the order is fills, water, borders, names. Layers that
  // the zoom rules out are `false` and are filtered away.
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${tileSize}" height="${tileSize}" viewBox="0 0 ${side} ${side}">`,
    `<style>${style}</style><rect width="${side}" height="${side}" fill="${colors.water}"/>`,
    shapesOn('neighbours', place, () => `fill="${colors.land}"`),
    shapesOn(detail, place, filled),
    // Lakes and rivers come from a map of all Asia. On a closer one, they would lie beside their real places.
    zoom < 9 && shapesOn('lakes', place, () => `fill="${colors.water}"`),
    zoom < 8 && shapesOn('rivers', place, outline(colors.water, 1)),
    zoom > 8 && shapesOn('cityBorders', place, outline(colors.city, 1)),
    zoom > 5 && shapesOn('provinceBorders', place, outline(colors.province, 1.4)),
    ...labelsOn(...place).map((label) => drawLabel(label, place)),
    '</svg>',
  ]
    .filter(Boolean)
    .join('')
}
