import type { ServerResponse } from 'node:http'
import { beginningOf } from '../../src/agreed/characters.ts'
import { callers } from '../callers.ts'
import { day } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { PushDevice, PushNotification } from '../tables/push.ts'

/** Phones show no more of one app. Each new one rewrites them all, so thousands would block the event loop. */
const mostWaiting = 50
/** In characters. Phones show a few lines, and a message of 5000 would be kept once for each device. */
const longestContent = 200

/** Reaches phones whose app is closed. The push service itself is a stand-in: a device listens at `/outside/push/`. */
export class Push {
  private readonly devices
  private readonly devicesOf
  /** Open streams by device, the latest last. */
  private readonly streams = new Map<string, ServerResponse[]>()

  constructor(private readonly server: Ground) {
    this.devices = server.store.tables.pushDevices
    this.devicesOf = this.devices.indexBy((device) => device.username)
    // Keep-alive: proxies cut silent connections.
    server.errands.everyMinute(() => {
      for (const stream of [...this.streams.values()].flat()) stream.write(':\n\n')
    })
    server.errands.everyMinute(() => {
      for (const device of this.devices.all()) if (!this.isSignedIn(device)) this.devices.remove(device.registerId)
    })
  }

  /** The device belongs to one account at a time, and only as long as the session lives. */
  bind(registerId: string, username: string, session: string) {
    // A login is on one device, so its new id replaces the old one.
    for (const other of this.devicesOf(username)) {
      if (other.session === session && other.registerId !== registerId) this.devices.remove(other.registerId)
    }
    // What waits there was meant for the previous login.
    const waiting = this.find(registerId).session === session ? {} : { waiting: [] }
    this.change(registerId, { username, session, ...waiting })
  }

  setTags(registerId: string, tags: string[]) {
    this.change(registerId, { tags })
  }

  /** To the phones of these users. */
  notify(people: readonly string[], { content, ...rest }: PushNotification) {
    const notification = { ...rest, content: beginningOf(content, longestContent) }
    this.sendToEach(people.flatMap(this.devicesOf), notification)
  }

  /** To all who are signed in, whether their app is open or not. */
  notifyAll(tag: string, notification: PushNotification) {
    const devices = this.devices.all().filter(({ tags }) => tags.includes(tag))
    this.sendToEach(devices, notification)
  }

  /** First sends what the device has missed in the last day. */
  listen(registerId: string, stream: ServerResponse) {
    const others = this.streams.get(registerId) ?? []
    this.streams.set(registerId, [...others, stream])
    stream.on('close', () => {
      const left = (this.streams.get(registerId) ?? []).filter((other) => other !== stream)
      if (left.length > 0) this.streams.set(registerId, left)
      else this.streams.delete(registerId)
    })
    const device = this.find(registerId)
    const { waiting } = device
    if (waiting.length === 0 || !this.isSignedIn(device)) return
    this.change(registerId, { waiting: [] })
    for (const { at, notification } of waiting) if (this.server.clock.now() - at < day) write(stream, notification)
  }

  /**
   * A large group has hundreds of phones, so what is stored for them does not count for the sender's quota (`Allowance`). Nor does a failure
   * concern the sender: the message itself has been sent.
   */
  private sendToEach(devices: readonly PushDevice[], notification: PushNotification) {
    callers.exit(() =>
      this.server.store.byTheWay(() => {
        for (const device of devices) if (this.isSignedIn(device)) this.send(device, notification)
      }),
    )
  }

  private send(device: PushDevice, notification: PushNotification) {
    // The last one: a reloaded page may have left its old stream behind.
    const stream = this.streams.get(device.registerId)?.at(-1)
    if (stream) return write(stream, notification)
    const at = this.server.clock.now()
    const recent = device.waiting.filter((other) => at - other.at < day)
    this.change(device.registerId, { waiting: [...recent, { at, notification }].slice(-mostWaiting) })
  }

  private isSignedIn({ session = '' }: PushDevice): boolean {
    return this.server.store.tables.sessions.has(session)
  }

  private find(registerId: string): PushDevice {
    return this.devices.get(registerId) ?? { registerId, tags: [], waiting: [] }
  }

  private change(registerId: string, values: Partial<PushDevice>) {
    this.devices.put({ ...this.find(registerId), ...values })
  }
}

const write = (stream: ServerResponse, notification: PushNotification) =>
  void stream.write(`data: ${JSON.stringify(notification)}\n\n`)
