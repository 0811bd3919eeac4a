import { expect, it } from 'vitest'
import { RecordBloc } from './RecordBloc'
import { DataState, ResultState, TripleState } from './states'

type Answer = { day: string } | null | undefined

/** Each request waits until the test answers it. */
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

it('ignores the load of an earlier key, and does not wait for it', async () => {
  const { shown, load } = watched()
  const monday = await load('monday')
  const tuesday = await load('tuesday')
  tuesday.answer?.({ day: 'tuesday' })
  await Promise.all([monday.isLoaded, tuesday.isLoaded])
  monday.answer?.({ day: 'monday' })
  await Promise.resolve()
  expect(shown).toEqual(['tuesday'])
})

it('shows the first answer that comes while the same record loads again, and then the latest alone', async () => {
  const { shown, load } = watched()
  const [first, second, latest] = [await load('monday'), await load('monday'), await load('monday')]
  first.answer?.({ day: 'first' })
  await expect.poll(() => shown).toEqual(['first'])
  second.answer?.({ day: 'second' })
  latest.answer?.({ day: 'latest' })
  await latest.isLoaded
  expect(shown).toEqual(['first', 'latest'])
})

it.each<[string, string, Answer, string | undefined, object]>([
  ['stays when it cannot be loaded again', 'monday', undefined, 'monday', TripleState],
  ['disappears when the server no longer has it', 'monday', null, undefined, ResultState],
  ['is replaced by that of another key', 'tuesday', { day: 'tuesday' }, 'tuesday', DataState],
  ['disappears when that of another key cannot be loaded', 'tuesday', undefined, undefined, TripleState],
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

it('loads again when the record was changed here during a load', async () => {
  const { bloc, requests, shown, load } = watched()
  const { isLoaded, answer } = await load('monday')
  bloc.show({ day: 'changed' })
  answer?.({ day: 'old' })
  expect(requests.map(({ key }) => key)).toEqual(['monday', 'monday'])
  requests[1]?.answer({ day: 'new' })
  await isLoaded
  expect(shown).toEqual(['changed', 'new'])
})
