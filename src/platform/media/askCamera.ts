/** Whether the user allows the camera. The browser asks, if it does not know yet. Also true on a phone without a camera. */
export async function askCamera(): Promise<boolean> {
  const { permissions, mediaDevices } = window.navigator
  const known = await permissions?.query({ name: 'camera' as PermissionName }).catch(() => undefined)
  if (known?.state === 'granted' || !mediaDevices) return true
  try {
    const stream = await mediaDevices.getUserMedia({ video: true })
    for (const track of stream.getTracks()) track.stop()
    return true
  } catch (error) {
    return !(error instanceof DOMException && error.name === 'NotAllowedError')
  }
}
