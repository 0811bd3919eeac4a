import { readAppData } from '@/platform/readAppData'

export type RegionRow = readonly [code: string, name: string, ...rest: string[]]

/** China's provinces, and what lies in each region by its code. The order counts: lists show it. */
export interface RegionTables {
  provinces: readonly RegionRow[]
  children: Readonly<Record<string, readonly RegionRow[]>>
}

/** Regions that need no entry 全…: it would mean the same as that of the province or, in 419000, as the only place there. */
const neverWhole = ['110100', '120100', '310100', '419000', '810100', '820100']

/**
 * Codes of entries 全… that break the rule below. Stored series hold them, so they stay. 全天津市 and 全上海市 share theirs with a
 * district: the name tells them apart.
 */
const oddWholeCodes: Record<string, string> = {
  120000: '120101',
  310000: '310101',
  152900: '152911',
  500100: '5001001',
}

/** Adds an entry 全… at the head of what lies in a region, and 海外 after the provinces. */
export function addWholeRegions({ provinces, children }: RegionTables): RegionTables {
  const names = new Map([...provinces, ...Object.values(children).flat()].map(([code, name]) => [code, name]))
  const wholeOf = (code: string): RegionRow => {
    const next = String(Number(code) + 1)
    const usual = names.has(next) ? String(Number(code) + 11) : next
    return [oddWholeCodes[code] ?? usual, `全${names.get(code)}`]
  }
  const all = {
    ...children,
    710000: [['710100', '台湾城区']],
    810000: [['810100', '香港城区']],
  } satisfies RegionTables['children']
  const withWhole = Object.entries<readonly RegionRow[]>(all).map(([code, rows]) => [
    code,
    neverWhole.includes(code) ? rows : [wholeOf(code), ...rows],
  ])
  return {
    provinces: [...provinces, ['1000000', '海外']],
    children: { ...Object.fromEntries(withWhole), 1000000: [['1000001', '海外']] },
  }
}

const readTables = () => readAppData<RegionTables>('divisions.json')

/** The two sets of regions. They are fetched when they are first needed; the promise rejects when that fails. */
export const RegionTable = {
  /** As the national list of 2018 has them. */
  plain: readTables,
  /** For where a series is offered: with 全… and 海外. */
  withWholeRegions: async () => addWholeRegions(await readTables()),
}
