/*
 * Operates the share sheet through its buttons in a browser, with the Web Share API, the question
 * before a WeChat share and the saving to the gallery under the tests' control. The cases follow a
 * share along its ways: the phone's own panel, the dialog where the page may not open that panel,
 * a poster finished too late for its tap, and a poster that is saved. What the user is told is
 * read from the alert, and saying nothing is an expected result, too.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startTestPage } from '@/core/startTestPage'
import { WorksItem } from '@/models/entries/WorksItem'
import { UserProfile } from '@/models/UserProfile'
import * as gallery from '@/platform/media/gallery'
import { outside } from '@/platform/outside'
import { wechatSdk } from '@/platform/wechatSdk'
import { showShareSheet } from './ShareSheet'

vi.mock('@/platform/media/gallery', { spy: true })

const work = WorksItem.of({ type: '1', id: 'w1', title: '五月的风' })
const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
/**
 * Gives '' while there is no alert, so silence can be compared like a message. `query` does not
 * wait, which is why the tests poll this function.
 */
const told = () => page.getByRole('alert').query()?.textContent ?? ''
const share = vi.fn<(data: ShareData) => Promise<void>>()
const askShare = vi.spyOn(wechatSdk, 'askShare')

/** Gives the browser the Web Share API, which phones have. */
function equip({ isFresh = true } = {}) {
  // The properties lie on `navigator` itself and hide the browser's own. They must be
  // configurable, or neither a second `equip` nor the deletion after each test would work.
  Object.defineProperties(navigator, {
    canShare: { value: () => true, configurable: true },
    share: { value: share, configurable: true },
    userActivation: { value: { isActive: isFresh }, configurable: true },
  })
}

beforeEach(() => {
  startTestPage()
  // Clears the recorded calls but not the implementations, so the two defaults are set again
  // below.
  vi.clearAllMocks()
  share.mockResolvedValue()
  askShare.mockResolvedValue(true)
})

afterEach(() => {
  for (const name of ['canShare', 'share', 'userActivation']) Reflect.deleteProperty(navigator, name)
  // An alert that stayed behind would be read by `told` in the next test.
  document.querySelector('[role=alert]')?.remove()
})

async function shareLinkOf() {
  showShareSheet(work)
  await tap('微信好友')
  await tap('图文链接')
}

// An `AbortError` means that the user closed the phone's panel, which is no failure to report.
it.each([
  ['sends', undefined, ''],
  ['is cancelled', 'AbortError', ''],
  ['breaks', 'DataError', '分享失败'],
])("reports only a failure when the phone's share %s", async (_, error, text) => {
  equip()
  if (error) share.mockRejectedValue(new DOMException('', error))
  await shareLinkOf()
  await expect.poll(() => share.mock.calls).toMatchObject([[{ title: '五月的风' }]])
  await expect.poll(told).toBe(text)
  expect(askShare).not.toHaveBeenCalled()
})

// `NotAllowedError` leads to the dialog. If the user agrees, only an `errCode` of 0 counts as
// sent, and a rejected request is a failure like any other code. In the last row the user
// declines, so `ask` must not be called at all.
it.each([
  ['sent', true, async () => ({ errCode: 0 }), '已发送'],
  ['refused', true, async () => ({ errCode: -1 }), '分享失败'],
  ['lost on its way', true, () => Promise.reject(new Error('no line')), '分享失败'],
  ['called back', false, async () => ({ errCode: 0 }), ''],
])('opens a dialog where pages may not share, and tells if a message is %s', async (_, isWanted, answer, text) => {
  equip()
  share.mockRejectedValue(new DOMException('', 'NotAllowedError'))
  askShare.mockResolvedValue(isWanted)
  const ask = vi.spyOn(outside, 'ask').mockImplementation(answer as typeof outside.ask)
  await shareLinkOf()
  await expect.poll(() => askShare.mock.calls).toHaveLength(1)
  await expect.poll(told).toBe(text)
  expect(ask).toHaveBeenCalledTimes(isWanted ? 1 : 0)
})

it('shows a poster that was ready too late for the tap, and shares it at the next tap', async () => {
  // Imitates a tap whose activation ran out while the poster was being drawn. Browsers open the
  // share panel only during a fresh activation, so the sheet shows the poster and waits.
  equip({ isFresh: false })
  showShareSheet(work)
  await tap('朋友圈')
  await tap('海报')
  await expect.element(page.getByAltText('海报')).toBeVisible()
  expect(share).not.toHaveBeenCalled()

  // Makes the activation fresh again, as a new tap would. The finished poster can then be shared
  // at once.
  equip()
  await tap('朋友圈')
  await expect.poll(() => share.mock.calls[0]?.[0].files?.[0]?.type).toBe('image/jpeg')
})

// The second row lets the saving fail, so the text has to follow from the outcome and not from the
// tap.
it.each([
  ['保存成功', async () => 'saved' as const],
  ['保存失败', () => Promise.reject(new Error('no room'))],
])('shows %s only when that is true', async (text, save) => {
  vi.mocked(gallery.saveBytesToGallery).mockImplementation(save)
  showShareSheet(Object.assign(new UserProfile(), { username: '1', shareKind: 'directSale' as const }))
  await tap('生成海报')
  await tap('下载海报')
  await expect.element(page.getByText(text)).toBeVisible()
})
