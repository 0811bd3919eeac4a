/*
 * Plays presses on the voice button in a real browser, with the recorder's start and stop replaced
 * by spies. The button is the first page of a real `PageStack`, so that pushing another page can
 * interrupt a press. `press` holds the button past the limit for a tap, and the test then ends the
 * press in its own way and checks whether `onSpoken` was called.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AudioRecorderManager } from '@/media/capture/AudioRecorderManager'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { VoiceRecordButton } from './VoiceRecordButton'

const voice = { recording: new Uint8Array([1]), seconds: 2 }
const spoken = vi.fn()

beforeEach(async () => {
  spoken.mockReset()
  // Spying again on a method gives the same spy, so the reset is what clears the calls of the
  // previous test.
  vi.spyOn(AudioRecorderManager, 'startRecorder').mockReset().mockResolvedValue(true)
  vi.spyOn(AudioRecorderManager, 'stopRecorder').mockReset().mockResolvedValue(voice)
  const look = { transition: PageRouteType.fade, duration: 0 }
  navigator.start(() => ({ ...look, page: <VoiceRecordButton onSpoken={spoken} /> }), RouteTable.mainTabPage)
  await render(<PageStack />)
})

const button = () => page.getByRole('button').element()

function touch(type: string, clientY = 700) {
  // `button` is 0 by default. The component ignores a press that has another button or is not
  // primary.
  const pointer = new PointerEvent(type, { bubbles: true, isPrimary: true, pointerId: 1, clientY })
  button().dispatchEvent(pointer)
}

/** Holds the button long enough, slides over these heights, and returns the last one. */
async function press(...heights: number[]) {
  touch('pointerdown')
  await expect.element(page.getByText('手指上滑,取消发送')).toBeVisible()
  const start = performance.now()
  for (const height of heights) touch('pointermove', height)
  // Longer than the 500 ms below which a press counts as a tap.
  await expect.poll(() => performance.now() - start).toBeGreaterThan(550)
  // Without heights this is undefined, so `touch` falls back to 700, where the press began.
  return heights.at(-1)
}

// The press begins at 700. Releasing at 600 is exactly 100 higher and still sends, 599 is 101
// higher and cancels. Only the release counts: after 500, a release at 690 sends.
it.each([
  ['held still', [], 1],
  ['slid up by 100', [600], 1],
  ['slid up further', [599], 0],
  ['slid up and back', [500, 690], 1],
])('sends the recording, unless the finger has slid up too far: %s', async (_, heights, times) => {
  touch('pointerup', await press(...heights))
  await expect.poll(() => vi.mocked(AudioRecorderManager.stopRecorder).mock.calls.length).toBe(1)
  expect(spoken).toHaveBeenCalledTimes(times)
  // The next press starts afresh, wherever the last one has ended.
  await press()
  touch('pointerup')
  await expect.poll(() => spoken.mock.calls.length).toBe(times + 1)
})

it('sends nothing after a mere tap, or when the press is interrupted', async () => {
  touch('pointerdown')
  touch('pointerup')
  await press()
  touch('pointercancel')
  await press()
  navigator.push(RouteTable.contactUsPage)
  // One stop each for the tap, the cancelled press and the page pushed on top.
  await expect.poll(() => vi.mocked(AudioRecorderManager.stopRecorder).mock.calls.length).toBe(3)
  expect(spoken).not.toHaveBeenCalled()
})

it('tells the user when there is no microphone', async () => {
  vi.mocked(AudioRecorderManager.startRecorder).mockResolvedValueOnce(false)
  touch('pointerdown')
  await expect.element(page.getByText('无法录音，请检查麦克风权限')).toBeVisible()
  await expect.element(page.getByText('按住 说话')).toBeVisible()
  await press()
  touch('pointerup')
  await expect.poll(() => spoken.mock.calls.length).toBe(1)
})

it('sends nothing when the microphone has opened only as the button was released', async () => {
  // Less than the 0.2 seconds that a recording needs, although the press itself was long enough.
  vi.mocked(AudioRecorderManager.stopRecorder).mockResolvedValueOnce({ ...voice, seconds: 0.01 })
  await press()
  touch('pointerup')
  await expect.element(page.getByText('没有录到声音，请重试')).toBeVisible()
  expect(spoken).not.toHaveBeenCalled()
})
