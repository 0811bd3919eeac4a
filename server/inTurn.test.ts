/*
 * Checks that the queue shares its turns between addresses, so that a caller gains nothing by
 * queueing many tasks or changing names.
 */
import { expect, it } from 'vitest'
import { callers } from './callers.ts'
import { inTurn } from './inTurn.ts'

it.each([1, 2])(
  'runs the task of one caller soon while another one has queued many under changing names: %i at a time',
  async (atOnce) => {
    const takeTurn = inTurn(atOnce)
    const done: string[] = []
    const ask = (address: string, name: string) =>
      callers.run({ address, name }, () => takeTurn(async () => void done.push(name)))
    const greedy = Array.from({ length: 20 }, (_, index) => ask('10.0.0.1', `greedy ${index}`))
    await Promise.all([...greedy, ask('10.0.0.2', 'neighbour')])
    // Queued last of 21, the neighbour must still be among the first four to finish.
    expect(done.indexOf('neighbour')).toBeLessThan(4)
  },
)
