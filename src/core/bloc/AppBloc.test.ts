/*
 * Holds back the answer of a load, closes the bloc and only then answers. The state stays the
 * initial one, because `emit` returns early once the bloc is closed, and the load still resolves.
 */
import { expect, it } from 'vitest'
import type { BlocStateBase } from './AppBloc'
import { RecordBloc } from './RecordBloc'
import { InitialState } from './states'

it('emits nothing after it was closed, not even the result of a running load', async () => {
  let answer = (_record: object) => {}
  const bloc = new RecordBloc(
    () =>
      new Promise<object>((resolve) => {
        answer = resolve
      }),
  )
  const states: BlocStateBase[] = []
  bloc.stream.subscribe((state) => states.push(state))
  const done = bloc.load()
  bloc.close()
  answer({})
  await done
  expect(states).toEqual([])
  expect(bloc.state).toBeInstanceOf(InitialState)
})
