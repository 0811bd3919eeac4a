import { expect, it, vi } from 'vitest'
import { askCamera } from './askCamera'

it.each([
  ['the user refuses the camera', 'NotAllowedError', false],
  // Photos can still be scanned.
  ['the phone has none', 'NotFoundError', true],
])('tells a refusal from a missing camera: %s', async (_, name, mayGoOn) => {
  vi.spyOn(window.navigator.permissions, 'query').mockResolvedValue({ state: 'prompt' } as PermissionStatus)
  vi.spyOn(window.navigator.mediaDevices, 'getUserMedia').mockRejectedValue(new DOMException('No', name))
  expect(await askCamera()).toBe(mayGoOn)
})

it('closes the camera that was opened only to ask', async () => {
  const stream = document.createElement('canvas').captureStream()
  vi.spyOn(window.navigator.permissions, 'query').mockResolvedValue({ state: 'prompt' } as PermissionStatus)
  vi.spyOn(window.navigator.mediaDevices, 'getUserMedia').mockResolvedValue(stream)
  expect(await askCamera()).toBe(true)
  expect(stream.getTracks().map(({ readyState }) => readyState)).toEqual(['ended'])
})
