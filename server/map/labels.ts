import { pointOf } from './distance.ts'
import { nameOf } from './divisions.ts'
import { cities } from './places.ts'
import { pixelOf, tileSize } from './projection.ts'
import { readShapes, type Shapes } from './shapes.ts'

/** The kinds of labels. Where labels overlap, the first kind wins. A place needs more height, for the dot above its name. */
const kinds = {
  province: { size: 14, height: 16, from: 3, to: 5 },
  city: { size: 13, height: 15, from: 6, to: 10 },
  place: { size: 11, height: 24, from: 12, to: 15 },
  district: { size: 12, height: 14, from: 9, to: 15 },
}

type Kind = keyof typeof kinds

/** Pixels from the middle of a place's label up to its dot. */
export const dotRise = 6

interface Name {
  kind: Kind
  text: string
  longitude: number
  latitude: number
}

export interface Label {
  kind: Kind
  text: string
  size: number
  /** Its middle, in pixels of the whole world. */
  x: number
  y: number
}

/** In the order of their codes: so the capital comes first. */
const namesIn = (kind: Kind, layer: Shapes['districts']): Name[] =>
  layer.features
    .toSorted((one, other) => Number(one.id) - Number(other.id))
    .flatMap(({ id, properties }) => {
      const text = properties.name ?? (kind === 'district' ? nameOf(String(id)) : undefined)
      const [longitude, latitude] = properties.at ?? []
      return text && longitude && latitude ? [{ kind, text, longitude, latitude }] : []
    })

function allNames(): Name[] {
  const shapes = readShapes()
  const places = Object.values(cities).flatMap(({ places }) => places)
  return [
    ...namesIn('province', shapes.provinces),
    ...namesIn('city', shapes.cities),
    ...places.map(({ name, at }): Name => ({ kind: 'place', text: name, ...pointOf(at) })),
    ...namesIn('district', shapes.districts),
  ]
}

const halfOf = ({ text, size, kind }: Label) => ({
  width: (text.length * size) / 2 + 3,
  height: kinds[kind].height / 2 + 2,
})

function areApart(one: Label, other: Label): boolean {
  const [half, otherHalf] = [halfOf(one), halfOf(other)]
  return (
    Math.abs(one.x - other.x) > half.width + otherHalf.width ||
    Math.abs(one.y - other.y) > half.height + otherHalf.height
  )
}

/** The tiles that a label touches. */
function tilesUnder(label: Label): string[] {
  const { width, height } = halfOf(label)
  const columns = [label.x - width, label.x + width].map((edge) => Math.floor(edge / tileSize))
  const rows = [label.y - height, label.y + height].map((edge) => Math.floor(edge / tileSize))
  return [...new Set(columns.flatMap((column) => rows.map((row) => `${column}/${row}`)))]
}

const placed = new Map<number, Map<string, Label[]>>()

/** The labels of a zoom that do not overlap, by tile. A label across an edge shows on both tiles, so all tiles are worked out together. */
function placeLabels(zoom: number): Map<string, Label[]> {
  const tiles = new Map<string, Label[]>()
  for (const name of allNames()) {
    const { from, to } = kinds[name.kind]
    if (zoom < from || zoom > to) continue
    const { x, y } = pixelOf(name, zoom)
    const label = { ...name, size: kinds[name.kind].size, x, y: name.kind === 'place' ? y + dotRise : y }
    const under = tilesUnder(label)
    if (!under.every((key) => (tiles.get(key) ?? []).every((other) => areApart(label, other)))) continue
    for (const key of under) tiles.set(key, [...(tiles.get(key) ?? []), label])
  }
  return tiles
}

export function labelsOn(zoom: number, x: number, y: number): Label[] {
  const tiles = placed.get(zoom) ?? placeLabels(zoom)
  placed.set(zoom, tiles)
  return tiles.get(`${x}/${y}`) ?? []
}
