import { decodeList, hasImages } from '@/models/decodeRecord'
import { CircleItem } from '@/models/entries/CircleItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { ApiClient } from '@/net/ApiClient'

/** Number of works in the strip of a circle. */
const stripLength = 9

/** The circle with the name of a tag. */
export async function fetchOneCircle(name: string): Promise<CircleItem | undefined> {
  const query = { circle_name: name, range_begin: 0, range_end: 10 }
  const { data } = await ApiClient.get('/works/one_circle_base/', query)
  return decodeList([data ?? []].flat(), (entry) => CircleItem.fromJson(entry))[0]
}

/** Random works of a circle, without `nid`, which is on the screen already. */
export async function fetchCircleWorks(query: {
  tag: string
  status: string
  nid?: string
}): Promise<WorksItem[] | undefined> {
  const { data } = await ApiClient.get('/works/circles/', {
    ...query,
    nid: query.nid ?? 'none',
    range_begin: 0,
    range_end: 20,
  })
  if (!Array.isArray(data)) return undefined
  const works = decodeList(data, (entry) => WorksItem.fromJson(entry))
  const others = works.filter((work) => hasImages(work) && work.id !== query.nid)
  return shuffled(others).slice(0, stripLength)
}

function shuffled<T>(list: readonly T[]): T[] {
  const drawn = list.map((entry) => ({ entry, lot: Math.random() }))
  return drawn.sort((one, other) => one.lot - other.lot).map(({ entry }) => entry)
}
