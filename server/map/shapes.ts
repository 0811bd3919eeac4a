import { readFileSync } from 'node:fs'
import type { Feature, FeatureCollection, MultiPolygon, Polygon } from 'geojson'
import { feature } from 'topojson-client'
import type { GeometryCollection, Topology } from 'topojson-specification'

/** A district, a city or a province, with its code as id. */
export type Shape = Feature<
  Polygon | MultiPolygon,
  {
    /** Where its name is written: longitude and latitude. In the cities of `places.ts` it lies beside the pins of small maps. */
    at?: [number, number]
    /** A short one. Districts have those of the division table. */
    name?: string
    /** Which of six colours fills it. Neighbours have different ones. */
    tint: number
  }
>

/** China in the coordinates of its maps (GCJ-02). */
export interface Shapes {
  districts: FeatureCollection<Shape['geometry'], Shape['properties']>
  cities: FeatureCollection<Shape['geometry'], Shape['properties']>
  provinces: FeatureCollection<Shape['geometry'], Shape['properties']>
  /** Without the coast. */
  cityBorders: FeatureCollection
  provinceBorders: FeatureCollection
  /** Land, lakes and rivers in and around China. They are only drawn. */
  neighbours: FeatureCollection
  lakes: FeatureCollection
  rivers: FeatureCollection
}

let shapes: Shapes | undefined

/** Read at the first use, because the file is large. */
export function readShapes(): Shapes {
  if (shapes) return shapes
  const read = (file: string) => JSON.parse(readFileSync(new URL(file, import.meta.url), 'utf8'))
  const topology = read('shapes.json') as Topology
  const layers = Object.entries(topology.objects).map(([name, layer]) => [
    name,
    feature(topology, layer as GeometryCollection),
  ])
  shapes = Object.fromEntries(layers) as Shapes
  shapes.neighbours.features.push(read('landAbroad.json'))
  return shapes
}
