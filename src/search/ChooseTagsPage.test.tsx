/*
 * Uses the page for choosing tags like a user: typing, also through an input method, tapping
 * suggestions and history, and leaving by Back. The page is opened with two tags chosen and one in
 * the history. Requests are answered by a replaceable function, and the debounce time passes only
 * when a test calls pause.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { ChooseTagsPage } from './ChooseTagsPage'
import { TagHistory } from './SearchHistoryStore'

/**
 * The mock reads this variable at each request, so a test can replace the answer after the page
 * has opened.
 */
let answer: (tag: string) => Promise<ApiResponse>
let chosen: Promise<unknown>

const found = (...tags: string[]) => new ApiResponse('90', { data: tags })

beforeEach(async () => {
  answer = async () => found()
  vi.spyOn(ApiClient, 'get').mockClear()
  vi.mocked(ApiClient.get).mockImplementation((_, query) => answer((query as { tag: string }).tag))
  TagHistory.clear()
  TagHistory.addTags(['旧'])
  navigator.start(
    ({ name, arguments: args }) => ({
      page: name === RouteTable.chooseTagsPage && <ChooseTagsPage {...args} />,
      transition: PageRouteType.fade,
      duration: 0,
    }),
    RouteTable.mainTabPage,
  )
  await render(<PageStack />)
  // Only timeouts are faked, and before the page is pushed, so that its debounce runs on the fake
  // clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Settles with the tags that the page hands over when it closes.
  chosen = navigator.push(RouteTable.chooseTagsPage, { tags: ['一', '二'] })
})

afterEach(() => {
  vi.useRealTimers()
})

const field = page.getByRole('searchbox')
const button = (name: string) => page.getByRole('button', { name, exact: true })
/** Lets the debounce time pass, after which suggestions are requested. */
const pause = () => vi.advanceTimersByTime(1000)

it('requests suggestions once, after the input method has completed the word, and returns three tags by Back', async () => {
  const inputMethod = cdp() as unknown as { send(method: string, parameters: object): unknown }
  answer = async () => found('胶片机')
  await field.click()
  // The composition is unfinished: the field shows the letters, but the pause after it must not
  // lead to a request.
  await inputMethod.send('Input.imeSetComposition', { text: 'jiaopian', selectionStart: 8, selectionEnd: 8 })
  await expect.element(field).toHaveValue('jiaopian')
  pause()
  await inputMethod.send('Input.insertText', { text: '#胶片' })
  await expect.element(field).toHaveValue('#胶片')
  pause()
  // The answer holds only 胶片机. The typed word is offered because the page puts it in front,
  // without the # that was typed.
  await button('#胶片').click()
  expect(vi.mocked(ApiClient.get).mock.calls).toEqual([['/search/suggest_tag/', { tag: '胶片' }]])
  await expect.element(field).toHaveValue('')

  // Three tags are chosen by now, so a fourth is refused.
  await button('#旧').click()
  await expect.element(page.getByText('添加标签数已经到达上限')).toBeVisible()
  window.history.back()
  expect(await chosen).toEqual(['一', '二', '胶片'])
  expect(TagHistory.load()).toEqual(['旧', '一', '二', '胶片'])
})

// The first request stays open until the second has been answered. If the late answer were taken,
// it would replace the list and #二 could not be tapped.
it('ignores a late answer for an earlier word, and takes no tag twice', async () => {
  let answerFirst = (_: ApiResponse) => {}
  const first = new Promise<ApiResponse>((resolve) => {
    answerFirst = resolve
  })
  answer = async (tag) => (tag === '早' ? first : found('二', '二月'))
  for (const word of ['早', '二']) {
    await field.fill(word)
    pause()
  }
  await expect.element(button('#二月')).toBeVisible()
  answerFirst(found('早晨'))
  await button('#二').click()
  await expect.element(page.getByText('您已经添加过此标签,请重新搜索')).toBeVisible()
  navigator.pop()
})

// Only the first request fails. The second gets the usual empty answer, for which the page offers
// the typed word itself.
it('asks again by the search key after a failed request', async () => {
  vi.mocked(ApiClient.get).mockResolvedValueOnce(ApiResponse.unanswered())
  await field.fill('汉服')
  pause()
  await userEvent.keyboard('{Enter}')
  await expect.element(button('#汉服')).toBeVisible()
  navigator.pop()
})

// The text has 21 characters, one more than allowed.
it('refuses a tag that is too long, and leaves it in the field to be shortened', async () => {
  const long = '在西湖边上遇见了一群穿着汉服的毕业生真好看'
  await field.fill(long)
  pause()
  await button(`#${long}`).click()
  await expect.element(page.getByText('标签不超过 20 字')).toBeVisible()
  await expect.element(field).toHaveValue(long)
  window.history.back()
  expect(await chosen).toEqual(['一', '二'])
})
