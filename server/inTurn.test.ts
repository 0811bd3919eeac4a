import { expect, it } from 'vitest'
import { callers } from './callers.ts'
import { inTurn } from './inTurn.ts'

it('lets nobody wait for the many tasks of another, whatever he calls himself', async () => {
  const takeTurn = inTurn(2)
  const done: string[] = []
  const ask = (address: string, name: string) =>
    callers.run({ address, name }, () => takeTurn(async () => void done.push(name)))
  const greedy = Array.from({ length: 20 }, (_, index) => ask('10.0.0.1', `greedy ${index}`))
  await Promise.all([...greedy, ask('10.0.0.2', 'neighbour')])
  expect(done.indexOf('neighbour')).toBeLessThan(4)
})
