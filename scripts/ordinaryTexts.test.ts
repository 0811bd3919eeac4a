import { expect, it } from 'vitest'
import { SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'
import { ordinaryTexts } from './ordinaryTexts'

// If this fails, run scripts/makeWordLists.ts: it chooses other words.
it('accepts ordinary texts', async () => {
  await SensitiveWordFilter.load()
  expect(SensitiveWordFilter.wordTable.size).toBeGreaterThan(0)
  expect(ordinaryTexts().filter((text) => !SensitiveWordFilter.isClean(text))).toEqual([])
})
