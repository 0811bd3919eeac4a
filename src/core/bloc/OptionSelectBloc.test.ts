/*
 * Refreshes the place three times: with a known city, an empty one and no place at all. The last
 * two show the same word, while `location` keeps exactly what was found.
 */
import { expect, it } from 'vitest'
import { LoadEvent } from './events'
import { OptionSelectBloc } from './OptionSelectBloc'
import { ListState } from './states'

it('shows a word for an unknown place, but never holds it as a city', async () => {
  const answers = [{ city: '杭州市' }, { city: '' }, undefined]
  const bloc = new OptionSelectBloc(async () => answers.shift())
  const seen: unknown[] = []
  for (const _ of [1, 2, 3]) {
    await bloc.add(new LoadEvent({ key: 'refresh_location' }))
    seen.push([bloc.locationText, bloc.location?.city])
  }
  expect(seen).toEqual([
    ['杭州市', '杭州市'],
    ['定位失败', ''],
    ['定位失败', undefined],
  ])
  expect(bloc.state).toBeInstanceOf(ListState)
})
