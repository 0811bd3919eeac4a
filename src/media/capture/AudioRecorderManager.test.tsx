/*
 * Runs the recorder in a real browser, with the stream of an oscillator in place of a microphone.
 * `getUserMedia` is a spy, so a test can delay or refuse the microphone, while recording and the
 * conversion to AAC do their real work. Each test gets a new stream, and the check after it
 * expects that stream's one track to have ended. So every test must also bring its microphone to a
 * close, whatever else it is about.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { voiceCodec } from '@/platform/media/voiceCodec'
import { AudioRecorderManager } from './AudioRecorderManager'

/** The stream of a microphone that hears a steady tone. */
function hum(): MediaStream {
  const context = new AudioContext()
  const voice = new OscillatorNode(context, { frequency: 220 })
  const microphone = context.createMediaStreamDestination()
  voice.connect(microphone)
  voice.start()
  return microphone.stream
}

let stream: MediaStream
const open = vi.spyOn(window.navigator.mediaDevices, 'getUserMedia')

beforeEach(async () => {
  // Browsers play no sound before the first touch.
  await userEvent.click(document.body)
  stream = hum()
  open.mockReset().mockResolvedValue(stream)
})

afterEach(() => {
  expect(stream.getTracks().map(({ readyState }) => readyState)).toEqual(['ended'])
})

it('returns the recording at once, and converts it to AAC without a request to other hosts', async () => {
  const loudness: number[] = []
  AudioRecorderManager.setLevelListener((level) => loudness.push(level))
  await AudioRecorderManager.startRecorder()
  // The first level comes 800 ms after the start, so the recording is by then longer than the half
  // second expected below.
  await expect.poll(() => loudness.at(-1)).toBeGreaterThan(60)
  const spoken = await AudioRecorderManager.stopRecorder()
  expect(spoken?.seconds).toBeGreaterThan(0.5)
  const recording = spoken?.recording as Uint8Array<ArrayBuffer>
  expect(voiceCodec.isNeededFor(recording)).toBe(true)
  const voice = await voiceCodec.toAac(new Blob([recording]))
  expect(await voice?.text()).toContain('mp4a')
  const addresses = performance.getEntriesByType('resource').map(({ name }) => new URL(name))
  expect(addresses.filter(({ protocol, host }) => protocol !== 'blob:' && host !== window.location.host)).toEqual([])
})

it('closes a microphone that opens after the user has released the button', async () => {
  let answer = (_stream: MediaStream) => {}
  open.mockImplementationOnce(
    () =>
      new Promise((resolve) => {
        answer = resolve
      }),
  )
  // Not awaited: `running` is set before the microphone answers, so `stopRecorder` takes over the
  // pending promise and waits for it. `getUserMedia` has to be called within this line, or
  // `answer` would still be the empty function below.
  AudioRecorderManager.startRecorder()
  const stopped = AudioRecorderManager.stopRecorder()
  answer(stream)
  await stopped
})

it('has nothing to send when a recording fails to start', async () => {
  // This complete recording ends the track that `afterEach` looks at, as the refused one never
  // receives the stream.
  await AudioRecorderManager.startRecorder()
  await AudioRecorderManager.stopRecorder()
  open.mockRejectedValueOnce(new DOMException('No', 'NotAllowedError'))
  expect(await AudioRecorderManager.startRecorder()).toBe(false)
  expect(await AudioRecorderManager.stopRecorder()).toBeUndefined()
})

it('closes the microphone when the browser has no recorder for it', async () => {
  vi.spyOn(MediaRecorder.prototype, 'start').mockImplementationOnce(() => {
    throw new DOMException('No', 'NotSupportedError')
  })
  await AudioRecorderManager.startRecorder()
})
