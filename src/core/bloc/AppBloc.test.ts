import { describe, expect, it } from 'vitest'
import { AppBloc, type BlocEvent, type BlocStateBase } from './AppBloc'
import { LoadEvent, RefreshEvent, SubmitEvent, UpdateEvent } from './events'
import { DataState, InitialState, ResultState, ValueState } from './states'

class Record {
  constructor(readonly name: string) {}
}

class EchoBloc extends AppBloc {
  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof LoadEvent) {
      await event.key
      yield new ValueState({ value: event.text })
    }
    if (event instanceof UpdateEvent) yield event.value as BlocStateBase
    if (event instanceof SubmitEvent) {
      yield new ValueState({ value: 'before' })
      throw new Error('broken')
    }
  }
}

function watched() {
  const bloc = new EchoBloc()
  const states: BlocStateBase[] = []
  bloc.stream.subscribe((state) => states.push(state))
  return { bloc, states }
}

describe('AppBloc', () => {
  it('handles events one after the other, however long each takes', async () => {
    const { bloc, states } = watched()
    const slow = new Promise((resolve) => setTimeout(resolve, 5))
    bloc.add(new LoadEvent({ text: 'first', key: slow }))
    await bloc.add(new LoadEvent({ text: 'second' }))
    expect(states).toEqual([new ValueState({ value: 'first' }), new ValueState({ value: 'second' })])
  })

  it('keeps its state and goes on after a throw', async () => {
    const { bloc, states } = watched()
    await bloc.add(new SubmitEvent())
    expect(bloc.state).toEqual(new ValueState({ value: 'before' }))
    await bloc.add(new LoadEvent({ text: 'after' }))
    expect(states).toHaveLength(2)
  })

  it('ends the promise of an event that brings no state', async () => {
    const { bloc, states } = watched()
    await bloc.add(new RefreshEvent())
    expect(states).toEqual([])
  })

  it('tells nothing after it was closed, also not what was on its way', async () => {
    const { bloc, states } = watched()
    let answer = () => {}
    const late = new Promise<void>((resolve) => {
      answer = resolve
    })
    const done = bloc.add(new LoadEvent({ text: 'late', key: late }))
    await Promise.resolve()
    bloc.close()
    answer()
    await done
    expect(states).toEqual([])
    expect(bloc.state).toBeInstanceOf(InitialState)
  })

  const record = new Record('a')
  it.each<[string, BlocStateBase, BlocStateBase, number]>([
    ['an equal state is dropped', new DataState({ sequence: 1 }), new DataState({ sequence: 1 }), 1],
    [
      'lists and maps count by content',
      new DataState({ list: [{ a: [1] }] }),
      new DataState({ list: [{ a: [1] }] }),
      1,
    ],
    ['the same record is the same', new DataState({ list: [record] }), new DataState({ list: [record] }), 1],
    ['records count by identity', new DataState({ data: record }), new DataState({ data: new Record('a') }), 2],
    ['a changed slot is a change', new DataState({ sequence: 1 }), new DataState({ sequence: 2 }), 2],
    ['a result is always told', new ResultState({ empty: true }), new ResultState({ empty: true }), 2],
    ['another class is another state', new ValueState(), new DataState(), 2],
  ])('%s', async (_, first, second, delivered) => {
    const { bloc, states } = watched()
    await bloc.add(new UpdateEvent({ value: first }))
    await bloc.add(new UpdateEvent({ value: second }))
    expect(states).toHaveLength(delivered)
  })
})
