export interface PushNotification {
  title: string
  content: string
  /** What it is about: the app opens that when it is tapped. */
  extras: Record<string, string>
}

/** A phone or browser, as the push service knows it. */
export interface PushDevice {
  registerId: string
  tags: string[]
  username?: string
  /** The one that the device is signed in with. */
  session?: string
  waiting: { at: number; notification: PushNotification }[]
}

export const pushTables = {
  pushDevices: (device: PushDevice) => device.registerId,
}
