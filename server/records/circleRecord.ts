import { demoPicture } from '../drawing/demoPicture.ts'
import type { Ground } from '../ground.ts'
import type { Circle } from '../tables/circles.ts'
import type { Account } from '../tables/people.ts'
import { coversOf, picturesOf } from './entryRecord.ts'
import { imageRecord } from './imageRecord.ts'
import { flag } from './values.ts'

/** Lists show them in a row. */
const mostPictures = 5

export function circleRecord(
  { store, circles }: Ground,
  circle: Circle,
  viewer: Account | undefined,
  figuresOf = circles.figures(),
) {
  const { entries, members, heat } = figuresOf(circle)
  const face = circles.faceOf(circle.name)
  const cover = (face && coversOf({ store }, face)[0]) ?? demoPicture(`circle-${circle.id}.jpg`, circle.foundedAt)
  const latest = circles.latestIn(circle.name, mostPictures).flatMap((entry) => picturesOf(entry).slice(0, 1))
  const pictures = new Map([cover, ...latest].map((picture) => [picture.url, picture]))
  return {
    circle_id: circle.id,
    circle_name: circle.name,
    circle_cnt: heat,
    num: String(members),
    count: String(entries),
    desc: circle.description,
    in_circles: flag(viewer !== undefined && store.tables.memberships.has(`${viewer.username} ${circle.id}`)),
    imgs: [...pictures.values()].slice(0, mostPictures).map(imageRecord),
  }
}
