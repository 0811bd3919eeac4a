/*
 * Checks that follow buttons for the same person agree across separate lists, and that a follow
 * refused by the server changes none. Two lists with three buttons share one FollowBloc, whose
 * server call is replaced by a queue of prepared answers.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { AppGlobals } from '@/models/AppGlobals'
import { CameristSummary } from '@/models/entries/CameristSummary'
import { UserProfile } from '@/models/UserProfile'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { FollowBloc, useFollowedList } from './FollowBloc'
import { FollowButton } from './FollowButton'
import { HomeApi } from './HomeApi'

// Storing a follow in the local database fails throughout, yet the buttons are expected to change.
vi.mock('@/im/database/storeFollow', () => ({ storeFollow: () => Promise.reject(new Error('database is locked')) }))

const answers: boolean[] = []
const api = Object.assign(new HomeApi(), { postMyFocus: async () => answers.shift() ?? false })

beforeEach(() => {
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  AppGlobals.followBloc = new FollowBloc(api)
})

function People({ of }: { of: CameristSummary[] }) {
  const bloc = useOwned(() => {
    const load = async () => ({ entries: of, count: of.length })
    // The record itself is the id, so two records with the same username both stay in the list.
    return new PagedListBloc({ fetchPage: load }, '', { idOf: (person) => person })
  })
  useFollowedList(bloc)
  return <RefreshListPage bloc={bloc} buildItem={(person: CameristSummary) => <FollowButton user={person} />} />
}

it('shows a follow alike in all lists, and only what the server took', async () => {
  // The same username in two objects: agreement must come from the username, not from a shared
  // object.
  const shared = CameristSummary.of({ username: '201', do_focus: '0' })
  const other = CameristSummary.of({ username: '201', do_focus: '0' })
  const screen = await render(
    [[shared], [shared, other]].map((people) => (
      <div key={people.length} style={{ height: 300 }}>
        <People of={people} />
      </div>
    )),
  )
  const texts = () =>
    screen
      .getByRole('button', { name: /关注$/ })
      .elements()
      .map((button) => button.textContent)
  const tap = async (place: number, answer: boolean) => {
    answers.push(answer)
    await screen.getByRole('button', { name: /关注$/ }).nth(place).click()
    // An empty queue shows that the request was made, not that the buttons have changed, so the
    // texts are polled separately.
    await expect.poll(() => answers.length).toBe(0)
  }
  await tap(0, true)
  await expect.poll(texts).toEqual(['已关注', '已关注', '已关注'])
  // Had this refusal been applied, the next tap would follow again and end at 已关注.
  await tap(1, false)
  await tap(2, true)
  await expect.poll(texts).toEqual(['关注', '关注', '关注'])
})
