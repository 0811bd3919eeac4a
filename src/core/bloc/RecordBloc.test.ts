import { expect, it } from 'vitest'
import { RecordBloc } from './RecordBloc'
import { DataState, ResultState, TripleState } from './states'

type Answer = { day: string } | null | undefined

/** Each request waits for its answer. */
function watched() {
  const requests: { key: string; answer: (record: Answer) => void }[] = []
  const bloc = new RecordBloc((key: string) => new Promise<Answer>((answer) => void requests.push({ key, answer })))
  const shown: unknown[] = []
  bloc.stream.subscribe(() => shown.push(bloc.data?.day))
  const load = async (key: string) => {
    const count = requests.length
    const isLoaded = bloc.load(key)
    await expect.poll(() => requests.length).toBe(count + 1)
    return { isLoaded, answer: requests[count]?.answer }
  }
  return { bloc, requests, shown, load }
}

it('does not wait for what is no longer wanted, and never shows it', async () => {
  const { shown, load } = watched()
  const monday = await load('monday')
  const tuesday = await load('tuesday')
  tuesday.answer?.({ day: 'tuesday' })
  await Promise.all([monday.isLoaded, tuesday.isLoaded])
  monday.answer?.({ day: 'monday' })
  await Promise.resolve()
  expect(shown).toEqual(['tuesday'])
})

it.each<[string, string, Answer, string | undefined, object]>([
  ['that cannot be loaded anew stays', 'monday', undefined, 'monday', TripleState],
  ['that is gone goes', 'monday', null, undefined, ResultState],
  ['makes room for another', 'tuesday', { day: 'tuesday' }, 'tuesday', DataState],
  ['does not stand for another', 'tuesday', undefined, undefined, TripleState],
])('a record %s', async (_name, key, answer, left, state) => {
  const { bloc, load } = watched()
  const first = await load('monday')
  first.answer?.({ day: 'monday' })
  await first.isLoaded
  const next = await load(key)
  next.answer?.(answer)
  await next.isLoaded
  expect(bloc.data?.day).toBe(left)
  expect(bloc.state).toBeInstanceOf(state)
})

it('asks once more when the answer on its way may be older than a change', async () => {
  const { bloc, requests, shown, load } = watched()
  const { isLoaded, answer } = await load('monday')
  bloc.show({ day: 'changed' })
  answer?.({ day: 'old' })
  expect(requests.map(({ key }) => key)).toEqual(['monday', 'monday'])
  requests[1]?.answer({ day: 'new' })
  await isLoaded
  expect(shown).toEqual(['changed', 'new'])
})
