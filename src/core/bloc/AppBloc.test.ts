import { describe, expect, it } from 'vitest'
import { AppBloc, BlocEvent, BlocStateBase } from './AppBloc'
import { LoadEvent, RefreshEvent } from './events'
import { DataState, FlagState, InitialState, ResultState } from './states'

class Record {
  constructor(readonly name: string) {}
}

class EchoState extends BlocStateBase {
  constructor(readonly text: string) {
    super()
  }
}

/** Is answered by a state, at once or when it comes. */
class EchoEvent extends BlocEvent {
  constructor(readonly answer: BlocStateBase | Promise<BlocStateBase>) {
    super()
  }
}

class EchoBloc extends AppBloc {
  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof EchoEvent) yield await event.answer
    if (event instanceof LoadEvent) {
      yield new EchoState('before')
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
    const [first, second] = [new EchoState('first'), new EchoState('second')]
    const slow = new Promise<BlocStateBase>((resolve) => setTimeout(() => resolve(first), 5))
    bloc.add(new EchoEvent(slow))
    await bloc.add(new EchoEvent(second))
    expect(states).toEqual([first, second])
  })

  it('keeps its state and goes on after a throw', async () => {
    const { bloc, states } = watched()
    await bloc.add(new LoadEvent())
    expect(bloc.state).toEqual(new EchoState('before'))
    await bloc.add(new EchoEvent(new EchoState('after')))
    expect(states).toHaveLength(2)
  })

  it('ends the promise of an event that brings no state', async () => {
    const { bloc, states } = watched()
    await bloc.add(new RefreshEvent())
    expect(states).toEqual([])
  })

  it('tells nothing after it was closed, also not what was on its way', async () => {
    const { bloc, states } = watched()
    let answer = (_state: BlocStateBase) => {}
    const late = new Promise<BlocStateBase>((resolve) => {
      answer = resolve
    })
    const done = bloc.add(new EchoEvent(late))
    await Promise.resolve()
    bloc.close()
    answer(new EchoState('late'))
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
    ['a result is always told', new ResultState(), new ResultState(), 2],
    ['another class is another state', new FlagState(), new DataState(), 2],
  ])('%s', async (_, first, second, delivered) => {
    const { bloc, states } = watched()
    await bloc.add(new EchoEvent(first))
    await bloc.add(new EchoEvent(second))
    expect(states).toHaveLength(delivered)
  })
})
