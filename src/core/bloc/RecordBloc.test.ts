import { expect, it } from 'vitest'
import { LoadEvent } from './events'
import { RecordBloc } from './RecordBloc'
import type { DataState } from './states'

it('does not wait for what is no longer wanted, and never shows it', async () => {
  const answers = new Map<string, (record: object) => void>()
  const bloc = new RecordBloc((key: string) => new Promise<object>((resolve) => void answers.set(key, resolve)))
  const shown: unknown[] = []
  bloc.stream.subscribe((state) => shown.push((state as DataState).data))
  const first = bloc.add(new LoadEvent({ key: 'monday' }))
  await Promise.resolve()
  const second = bloc.add(new LoadEvent({ key: 'tuesday' }))
  await first
  await expect.poll(() => answers.has('tuesday')).toBe(true)
  answers.get('tuesday')?.({ day: 'tuesday' })
  await second
  answers.get('monday')?.({ day: 'monday' })
  await Promise.resolve()
  expect(shown).toEqual([{ day: 'tuesday' }])
})
