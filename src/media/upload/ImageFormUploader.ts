import { Answer } from '@/agreed/answers'
import { inTurn } from '@/core/inTurn'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { rememberAccount } from '@/net/rememberAccount'
import { compressImage } from '@/platform/media/imageCodec'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { appendPhoto } from './appendPhoto'

/** A picture of the library, or one that was made. */
type Picture = AlbumAsset | Blob

type Fields = Readonly<Record<string, string>>

/** The form field of the pictures: `images` for an avatar, `image` for all others. */
type FieldName = 'image' | 'images'

const atOnce = 2

/**
 * The answer for a picture that the phone cannot read. Its text is an `errmsg`, like those of the server: `reasonOr` prefers that to the
 * page's own text, which would only offer a retry.
 */
const unreadable = new ApiResponse(Answer.unfitPicture, { errmsg: '有照片无法读取，请移除后重试' })

async function open(picture: Picture): Promise<{ file: Blob; name: string }> {
  if (picture instanceof Blob)
    return { file: picture, name: picture instanceof File ? picture.name : `${Date.now()}.jpg` }
  const file = await photoLibrary.file(picture)
  if (!file) throw new Error('The file has gone')
  return { file, name: picture.title }
}

async function addCompressed(form: FormData, picture: Picture, fieldName: string) {
  const { file, name } = await open(picture)
  const minWidth = picture instanceof Blob ? 1920 : undefined
  form.append(fieldName, (await compressImage(file, { minWidth })).file, name)
}

async function addUntouched(form: FormData, picture: Picture, fieldName: string) {
  const { file, name } = await open(picture)
  form.append(fieldName, file, name)
}

async function addDescribed(form: FormData, picture: AlbumAsset, keepOriginal: boolean) {
  const { file, name } = await open(picture)
  const { width, height } = picture
  const copy = await compressImage(file, { quality: 50 })
  appendPhoto(form, name, copy, keepOriginal ? { file, width, height } : undefined)
}

/** Posts forms that `fill` completes, but only as long as the same user is signed in. An unreadable picture does not throw. */
function postTo(address: string, fields: Fields) {
  const isSameAccount = rememberAccount()
  return async (fill: (form: FormData) => Promise<void>): Promise<ApiResponse> => {
    const form = new FormData()
    for (const [key, value] of Object.entries(fields)) form.append(key, value)
    try {
      await fill(form)
    } catch {
      return unreadable
    }
    const answer = isSameAccount() && (await ApiClient.post(address, form))
    // Drops the answer after a change of user: else the form would go on, and send its next request with the new login.
    return answer && isSameAccount() ? answer : ApiResponse.unanswered()
  }
}

interface UploadOptions<Given> {
  separately?: boolean
  /** Called with each form's answer at once: the others may never arrive. */
  onAnswer?: (picture: Given, answer: ApiResponse) => void
}

/**
 * For small forms that wait for the server's answer: an avatar, a report, an article. Whole deliveries go through the queue.
 * Each request has one response, in the order of the pictures.
 */
export const ImageFormUploader = {
  /**
   * Sends the pictures compressed, in one form. With `separately`, each goes unchanged in a form of its own.
   *
   *     const pictures = assetsOf(images)
   *     const [response] = await ImageFormUploader.uploadAll(pictures, '/main/feedback_img/', 'image', { feedback_id })
   */
  async uploadAll<Given extends Picture>(
    pictures: readonly Given[],
    address: string,
    fieldName: FieldName,
    fields: Fields = {},
    { separately = false, onAnswer }: UploadOptions<Given> = {},
  ): Promise<ApiResponse[]> {
    if (pictures.length === 0) return []
    const post = postTo(address, fields)
    if (separately) {
      const run = inTurn(atOnce)
      const send = async (picture: Given) => {
        const answer = await post((form) => addUntouched(form, picture, fieldName))
        onAnswer?.(picture, answer)
        return answer
      }
      return Promise.all(pictures.map((picture) => run(() => send(picture))))
    }
    const fill = async (form: FormData) => {
      for (const picture of pictures) await addCompressed(form, picture, fieldName)
    }
    return [await post(fill)]
  },

  /** Each picture in a form of its own, with its size. */
  uploadEach(pictures: readonly AlbumAsset[], address: string, fields: Fields = {}, { keepOriginal = false } = {}) {
    const run = inTurn(atOnce)
    const post = postTo(address, fields)
    const send = (picture: AlbumAsset) => post((form) => addDescribed(form, picture, keepOriginal))
    return Promise.all(pictures.map((picture) => run(() => send(picture))))
  },
}
