import { expect, it } from 'vitest'
import { callers } from './callers.ts'
import { inTurn } from './inTurn.ts'

it.each([1, 2])(
  'lets nobody wait for the many tasks of another, whatever he calls himself: %i at a time',
  async (atOnce) => {
    const takeTurn = inTurn(atOnce)
    const done: string[] = []
    const ask = (address: string, name: string) =>
      callers.run({ address, name }, () => takeTurn(async () => void done.push(name)))
    const greedy = Array.from({ length: 20 }, (_, index) => ask('10.0.0.1', `greedy ${index}`))
    await Promise.all([...greedy, ask('10.0.0.2', 'neighbour')])
    expect(done.indexOf('neighbour')).toBeLessThan(4)
  },
)
