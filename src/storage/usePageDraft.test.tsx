/*
 * Checks that a page's draft goes when it unmounts and stays gone. The test keeps `change` from
 * the mounted form and calls it again afterwards, as a late photo check would; the closed form
 * must ignore it.
 */
import { expect, it, vi } from 'vitest'
import { renderHook } from 'vitest-browser-react'
import { recordOf, text } from '@/models/decodeRecord'
import { DraftStore } from './DraftStore'
import { useDraftForm, usePageDraft } from './usePageDraft'

class Form extends recordOf({ title: text }) {}

it('keeps the draft of a closed page deleted, also when a photo is added to its form only then', async () => {
  const { result, unmount } = await renderHook(() => {
    usePageDraft('test')
    return useDraftForm('test', Form, new Form())
  })
  const [, change] = result.current
  change({ title: '日落' })
  expect(DraftStore.read('test')).toEqual({ title: '日落' })
  await unmount()
  await vi.waitUntil(() => DraftStore.read('test') === undefined)
  change({ title: '日出' })
  expect(DraftStore.read('test')).toBeUndefined()
})
