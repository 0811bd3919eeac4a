export interface PushNotification {
  title: string
  content: string
  /** What the app opens when the user taps the notification. */
  extras: Record<string, string>
}

/** A phone or browser, as the push service knows it. */
export interface PushDevice {
  registerId: string
  tags: string[]
  username?: string
  /** The session on this device. */
  session?: string
  waiting: { at: number; notification: PushNotification }[]
}

/** A notification that the staff sent to all users. */
export interface Broadcast {
  entryId: string
  text: string
  at: number
}

export const pushTables = {
  broadcasts: ({ entryId, at }: Broadcast) => `${entryId} ${at}`,
  pushDevices: (device: PushDevice) => device.registerId,
}
