import { describe, expect, it } from 'vitest'
import { AppBloc, type BlocStateBase } from './AppBloc'
import { DataState, FlagState, InitialState, ResultState } from './states'

class Record {
  constructor(readonly name: string) {}
}

class EchoBloc extends AppBloc {
  constructor() {
    super(new InitialState())
  }

  async load(answer: BlocStateBase | Promise<BlocStateBase>) {
    this.emit(await answer)
  }
}

function watched() {
  const bloc = new EchoBloc()
  const states: BlocStateBase[] = []
  bloc.stream.subscribe((state) => states.push(state))
  return { bloc, states }
}

describe('AppBloc', () => {
  it('tells nothing after it was closed, also not what was on its way', async () => {
    const { bloc, states } = watched()
    let answer = (_state: BlocStateBase) => {}
    const late = new Promise<BlocStateBase>((resolve) => {
      answer = resolve
    })
    const done = bloc.load(late)
    await Promise.resolve()
    bloc.close()
    answer(new DataState())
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
    await bloc.load(first)
    await bloc.load(second)
    expect(states).toHaveLength(delivered)
  })
})
