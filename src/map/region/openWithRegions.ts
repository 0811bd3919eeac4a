import { attempt } from '@/core/attempt'
import { showToast } from '@/platform/showToast'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { buildRegions, type RegionNode } from './RegionLookup'
import type { RegionTables } from './RegionTable'

/** Loads the regions, opens a picker with them, and resolves with what the picker returns. */
export async function openWithRegions<Choice>(
  read: () => Promise<RegionTables>,
  open: (provinces: RegionNode[]) => Promise<Choice>,
): Promise<Choice | undefined> {
  let choice: Choice | undefined
  await openOnAnswer(
    'regions',
    () => attempt('openWithRegions', read),
    async (tables) => {
      if (tables) choice = await open(buildRegions(tables))
      else showToast('加载失败')
    },
  )
  return choice
}
