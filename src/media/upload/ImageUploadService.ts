import { Answer } from '@/agreed/answers'
import { ApiClient, readReply } from '@/net/ApiClient'
import { serverBaseUrl } from '@/net/ServerConfig'
import { reasonOf, transfer } from '@/net/transfer'
import type { JpegPicture } from '@/platform/media/imageCodec'
import { appendPhoto } from './appendPhoto'
import { type ClosingStep, type FileStep, type QVUploadImageTaskType, taskTypes } from './UploadImageTask'

/** What the closing requests of each type of task need. */
export interface FinishParams {
  /** Id of the order. */
  uploadRaw: string
  uploadTruing: string
  /** The work as the server takes it, with its id. */
  uploadOpus: { works_id: string }
  uploadPhotoPackages: undefined
  uploadIDCard: object
  /** Id of the task that has sent the photos. */
  dropIDCard: string
  /** The order whose album it is, and what the album is called on the phone. */
  downloadData: { order_id: string; archive: string }
  /** The pictures to delete, then the form to save. `saveSeries` builds both. */
  editSeries: { delete: readonly object[]; publish: object }
  copySeries: { delete: readonly object[]; publish: object }
  evaluation: object
  /** The section that the pictures belong to. */
  publishSeries: { key_name: string; spu_id: string }
}

type ClosingRequest = Omit<ClosingStep, 'dataType'>

interface UploadKind<Params> {
  /** Routes for pictures and for clips. */
  image?: string
  video?: string
  /** Form fields of each file. `place`: its index among the files. */
  fields?: (params: Params, place: number) => Record<string, string>
  /** Sends the original photos besides their compressed copies: ten times the data. */
  keepOriginal?: boolean
  /** Each place has a meaning, so no photo can be left out. */
  needsAll?: boolean
  /** Only tidies up after an upload that the user has cancelled: it is shown nowhere, and a refusal ends it. */
  isQuiet?: boolean
  /** The request that deletes a file which was cancelled while it was sent. Without it, such a file stays on the server. */
  takeBack?: (fields: FileStep['fields'], img_url: unknown) => ClosingRequest
  /** Requests to send after all files. */
  closing?: (params: Params) => ClosingRequest[]
}

const ofOrder = (order_id: string) => ({ order_id })

/** The requests of each kind of task. */
export const uploadKinds: { readonly [Type in QVUploadImageTaskType]: UploadKind<FinishParams[Type]> } = {
  uploadRaw: {
    image: '/orders/one_click_uploading_by_one/',
    fields: ofOrder,
    closing: (order_id) => [
      {
        method: 'post',
        path: '/orders/recommend_refine/',
        // `answersKey` fills `refine_list`. It is named here because servers expect it before `order_id`.
        body: { refine_list: [], order_id },
        answersKey: 'refine_list',
        onlySelected: true,
      },
    ],
  },
  uploadTruing: {
    image: '/orders/upload_refine/',
    video: '/orders/one_click_up_vcr/',
    keepOriginal: true,
    fields: ofOrder,
    closing: (order_id) => [{ method: 'post', path: '/orders/accomplish_upload_refine_signal/', body: { order_id } }],
  },
  uploadOpus: {
    image: '/works/works_imgs/',
    fields: ({ works_id }) => ({ works_id }),
    closing: (work) => [{ method: 'post', path: '/works/up_works/', body: work }],
  },
  uploadPhotoPackages: {},
  uploadIDCard: {
    image: '/usr/check/',
    // The same photo may be chosen for two places. Without `place`, the server would take the second for a retry of the first.
    fields: (_, place) => ({ place: String(place) }),
    needsAll: true,
    closing: (application) => [{ method: 'post', path: '/usr/identify/', body: application }],
  },
  dropIDCard: {
    isQuiet: true,
    closing: (upload_task) => [{ method: 'delete', path: '/usr/check/', body: { upload_task } }],
  },
  downloadData: {},
  editSeries: {
    image: '/works/edit_series_img/',
    closing: ({ delete: removed, publish }) => [
      ...removed.map((body) => ({ method: 'delete', path: '/works/edit_series_img/', body }) as const),
      { method: 'put', path: '/works/up_series/', body: publish },
    ],
  },
  copySeries: {
    image: '/works/copy_series_img/',
    closing: ({ delete: removed, publish }) => [
      ...removed.map((body) => ({ method: 'delete', path: '/works/copy_series_img/', body }) as const),
      { method: 'post', path: '/works/up_copy_series/', body: publish },
    ],
  },
  evaluation: {
    image: '/comments/story_img/',
    closing: (evaluation) => [
      { method: 'post', path: '/comments/consumer_feedback/', body: evaluation, answersKey: 'imgs' },
    ],
  },
  publishSeries: {
    image: '/works/drafts_series_img/',
    fields: (section) => ({ ...section }),
    takeBack: (section, img_url) => ({
      method: 'delete',
      path: '/works/drafts_series_img/',
      body: { ...section, img_url },
    }),
  },
}

/** Photos that a photographer delivers for an order. */
export const orderTypes: readonly QVUploadImageTaskType[] = ['uploadRaw', 'uploadTruing']
export const nonOrderTypes = taskTypes.filter((type) => !orderTypes.includes(type) && !uploadKinds[type].isQuiet)

/** The server, or the phone itself, refuses a step: it is not repeated like one that the network has failed. Users read the message. */
export class RefusedError extends Error {
  constructor(
    message?: string,
    /** This one file is the cause. */
    readonly isOfFile = false,
    /** The same content would be refused again. */
    readonly isFinal = false,
  ) {
    super(message)
  }
}

/** Refusals that no retry can change: not allowed as things stand, content that does not fit, or a thing that no longer exists. */
const finalAnswers: readonly unknown[] = [
  Answer.seriesDeleted,
  Answer.notAllowed,
  Answer.unfit,
  Answer.gone,
  Answer.unfitPicture,
]

interface SendOptions {
  signal: AbortSignal
  /** Tells the server which files belong together. */
  task: string
  /** How much has been sent, from 0 to 1. */
  onProgress?: (share: number) => void
}

/**
 * Sends one step of a task and returns the server's answer. Throws a `RefusedError` after a refusal; any other error means
 * that a retry may help.
 */
export const ImageUploadService = {
  sendFile(
    { path, asset, fields, keepOriginal }: FileStep,
    file: Blob,
    copy: JpegPicture | undefined,
    options: SendOptions,
  ) {
    const form = new FormData()
    const { title, width, height } = asset
    for (const [key, value] of Object.entries(fields)) form.append(key, value)
    if (copy) appendPhoto(form, title, copy, keepOriginal ? { file, width, height } : undefined)
    else {
      for (const [key, value] of Object.entries({ size: file.size, width, height })) form.append(key, String(value))
      form.append('vcr', file, title)
    }
    return send('post', path, form, options)
  },

  sendRequest({ method, path }: ClosingRequest, body: object, options: SendOptions) {
    return send(method, path, body, options)
  },

  /**
   * Downloads a file as a blob, which the browser keeps on the disk if it is large. Without `name`, the file keeps its name on
   * the server. Undefined if the server no longer has it.
   */
  async download(
    path: string,
    { name, signal }: { name?: string; signal?: AbortSignal } = {},
  ): Promise<File | undefined> {
    const answer = await orRefused(transfer('blob', serverBaseUrl(path), { signal }).catch(missing), true)
    if (!answer) return undefined
    const { data } = answer
    // A fixed date: by name, size and date, the photo library recognizes a file that is downloaded again.
    return new File([data], nameFor(path, name), { type: data.type, lastModified: 0 })
  },
}

function missing(error: unknown): undefined {
  if (![404, 410].includes(Number(reasonOf(error)))) throw error
}

/** The photo's own name, with the ending of the file that the server holds. */
function nameFor(path: string, name = ''): string {
  const stored = path.slice(path.lastIndexOf('/') + 1)
  const stem = name.replace(/\.\w{1,5}$/, '')
  return stem ? `${stem}${stored.match(/\.\w+$/)?.[0] ?? ''}` : stored
}

async function send(method: string, path: string, params: object, { signal, task, onProgress }: SendOptions) {
  const onUpload = (sent: number, total = 0) => {
    if (total) onProgress?.(sent / total)
  }
  const headers = { 'Upload-Task': task }
  const reply = readReply(await orRefused(ApiClient.request(method, path, params, { signal, headers, onUpload })))
  if (reply.ok) return reply.data
  // Not our server, but for example the login page of a hotel's Wi-Fi (captive portal).
  if (reply.isUnanswered) throw new Error('Not an answer of the server')
  const words = reply.reasonOr('')
  // A code without a text may stand for a temporary problem: the user can retry.
  const isFinal = words !== '' && finalAnswers.includes(reply.ret)
  throw new RefusedError(words, reply.ret === Answer.unfitPicture, isFinal)
}

/** HTTP errors below 500 become a `RefusedError`. Server and network errors stay as they are, and are retried. */
async function orRefused<T>(response: Promise<T>, isOfFile = false): Promise<T> {
  try {
    return await response
  } catch (error) {
    throw Number(reasonOf(error)) < 500 ? new RefusedError(undefined, isOfFile) : error
  }
}
