import { startTestServer } from '@server/testing'
import sharp from 'sharp'
import { ApiClient } from '@/net/ApiClient'
import { commonHeaders } from '@/net/exchange'
import { databaseState } from '@/platform/database'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { PreferencesStore } from '@/storage/PreferencesStore'
import type { QVUploadImageTaskUploadState, UploadImageTaskProgress } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'

export const photographer = '100000201'

type QueueKind = 'forms' | 'drafts'

/** A photo of the library; its name says what it holds. */
export const photo = (title: string): AlbumAsset => ({
  id: title,
  kind: 'image',
  title,
  type: 'image/jpeg',
  width: 8,
  height: 8,
  duration: 0,
  size: 1,
})

/** Encodes a photo to different bytes each time, as a browser may if its graphics path has changed. */
async function encode(title: string) {
  const background = { r: title.charCodeAt(0), g: title.charCodeAt(1) || 0, b: 0 }
  const jpeg = await sharp({ create: { width: 8, height: 8, channels: 3, background } })
    .jpeg()
    .toBuffer()
  return { file: new Blob([new Uint8Array(jpeg), crypto.randomUUID()]), width: 8, height: 8 }
}

/** For tests: a server, a signed-in photographer, and queues that can be killed and started again like the app. */
export async function startTestQueue(kind: QueueKind = 'forms') {
  const { server, address, visitor } = await startTestServer()
  PreferencesStore.putString('HANDLEINPUTIP', address)
  ApiClient.endSession = () => {
    phone.account = undefined
  }

  const phone = {
    account: undefined as string | undefined,
    /** Names of photos that cannot be read. */
    broken: new Set<string>(),
    async login(username: string) {
      await visitor.login(username)
      commonHeaders.cookie = visitor.cookie
      phone.account = username
    },
  }

  /** `rest`: milliseconds until the queue retries failed tasks automatically. */
  const openApp = ({ rest = 3_600_000 } = {}) => {
    let isAlive = true
    const queue = new UploadImageTaskManager({
      name: `${kind} ${address}`,
      oneOfEachKind: kind === 'forms',
      patience: { tries: [1, 1, 1], rests: [rest] },
      tools: {
        openFile: async ({ title }) =>
          phone.broken.has(title) ? undefined : new File([(await encode(title)).file], title),
        compress: (file) => encode((file as File).name),
        keep: async ({ name }) => photo(name),
        saveAlbum: async () => 0,
        account: () => (isAlive ? phone.account : undefined),
      },
    })
    const events: UploadImageTaskProgress[] = []
    queue.notifier.subscribe((event) => events.push(event))
    return {
      queue,
      events,
      told: (state: QVUploadImageTaskUploadState) => events.filter((event) => event.uploadState === state),
      /** From now on the queue can store nothing. */
      kill() {
        isAlive = false
        databaseState.next('elsewhere')
      },
    }
  }

  await phone.login(photographer)
  return { server, visitor, phone, openApp }
}

export const reopenDatabase = () => databaseState.next('memory')
