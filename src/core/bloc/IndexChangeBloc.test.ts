/*
 * Sends four events without waiting in between, and checks that a repeated one is told again, set
 * apart by its `sequence`.
 */
import { expect, it } from 'vitest'
import type { BlocStateBase } from './AppBloc'
import { LoadEvent, RefreshEvent, UpdateEvent } from './events'
import { IndexChangeBloc } from './IndexChangeBloc'
import { IndexedValueState, ProgressState } from './states'

it('tells every change, also one that repeats the last', async () => {
  const bloc = new IndexChangeBloc()
  const states: BlocStateBase[] = []
  bloc.stream.subscribe((state) => states.push(state))
  bloc.add(new UpdateEvent({ index: 3, value: true }))
  bloc.add(new UpdateEvent({ index: 3, value: true }))
  bloc.add(new RefreshEvent())
  // This gets sequence 3, not 4: `handle` has no branch for the `RefreshEvent`, which yields
  // nothing and is not counted.
  await bloc.add(new LoadEvent({ number: 9 }))
  expect(states).toEqual([
    new IndexedValueState({ index: 3, value: true, sequence: 1 }),
    new IndexedValueState({ index: 3, value: true, sequence: 2 }),
    new ProgressState({ number: 9, sequence: 3 }),
  ])
})
