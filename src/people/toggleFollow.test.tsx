/*
 * Checks how a tap on a follow button travels through the app: toggleFollow asks postMyFocus, and
 * an accepted answer goes out as an event that changes the entries of every mounted list. The
 * first test renders real lists and buttons, the others call the functions directly. The spy on
 * postMyFocus is shared by all three, so their order matters.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { AppGlobals } from '@/models/AppGlobals'
import { CameristSummary } from '@/models/entries/CameristSummary'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { FollowButton } from './FollowButton'
import { postMyFocus } from './postMyFocus'
import { toggleFollow } from './toggleFollow'
import { useFollowedList } from './useFollowedList'

// Calls still run the real function, unless a test sets an answer.
vi.mock('./postMyFocus', { spy: true })
// The chat tables can't be written here, yet the buttons must change: tellChats catches this
// error.
vi.mock('@/im/database/storeFollow', () => ({ storeFollow: () => Promise.reject(new Error('database is locked')) }))

beforeEach(() => {
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
})

function People({ of }: { of: CameristSummary[] }) {
  const bloc = useOwned(() => {
    const load = async () => ({ entries: of, hasMore: false })
    // The object itself is the id, because both entries of the second list have the username 201.
    return new PagedListBloc({ fetchPage: load }, '', { idOf: (person) => person })
  })
  useFollowedList(bloc)
  return <RefreshListPage bloc={bloc} buildItem={(person: CameristSummary) => <FollowButton user={person} />} />
}

it('shows a follow in all lists, but only if the server has accepted it', async () => {
  const shared = CameristSummary.of({ username: '201', do_focus: '0' })
  const other = CameristSummary.of({ username: '201', do_focus: '0' })
  const screen = await render(
    [[shared], [shared, other]].map((people) => (
      <div key={people.length} style={{ height: 300 }}>
        <People of={people} />
      </div>
    )),
  )
  // The pattern fits both states, 关注 and 已关注.
  const texts = () =>
    screen
      .getByRole('button', { name: /关注$/ })
      .elements()
      .map((button) => button.textContent)
  const buttons = screen.getByRole('button', { name: /关注$/ })
  const tap = async (place: number, answer: boolean | undefined) => {
    vi.mocked(postMyFocus).mockResolvedValueOnce(answer)
    await buttons.nth(place).click()
  }
  await tap(0, true)
  await expect.poll(texts).toEqual(['已关注', '已关注', '已关注'])
  // Undefined means not accepted, so no event is fired. The false of the next tap then resets all
  // three buttons.
  await tap(1, undefined)
  await tap(2, false)
  await expect.poll(texts).toEqual(['关注', '关注', '关注'])
})

it('assumes the requested state if the answer does not contain the new one', async () => {
  vi.spyOn(ApiClient, 'post').mockResolvedValue(new ApiResponse(Answer.done))
  expect([await postMyFocus('201', true), await postMyFocus('201', false)]).toEqual([true, false])
})

it('sends requests for two users at the same time, but only one for each', async () => {
  // These promises never settle, so the first request for 202 is still open when the second is
  // asked for.
  vi.mocked(postMyFocus)
    .mockReset()
    .mockReturnValue(new Promise(() => {}))
  for (const username of ['202', '203', '202']) toggleFollow({ username })
  expect(vi.mocked(postMyFocus).mock.calls).toEqual([
    ['202', true],
    ['203', true],
  ])
})
