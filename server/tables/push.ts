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

/** What the staff has told everybody. */
export interface Broadcast {
  entryId: string
  text: string
  at: number
}

export const pushTables = {
  broadcasts: ({ entryId, at }: Broadcast) => `${entryId} ${at}`,
  pushDevices: (device: PushDevice) => device.registerId,
}
