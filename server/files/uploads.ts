import { randomBytes } from 'node:crypto'
import { rmSync } from 'node:fs'
import { mkdir, readdir, rename, rm } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { Answer } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import { type Clock, day, dayText } from '../clock.ts'
import { longWork } from '../inTurn.ts'
import { Allowance } from '../store/Allowance.ts'
import type { Picture } from '../tables/pictures.ts'
import { checkWhole, describePicture, describeVideo, endingOfPicture, removeCameraData } from './describeFile.ts'
import { lackOfSpace } from './lackOfSpace.ts'
import { addressForm } from './pictures.ts'
import { type ReceivedFile, type ReceivedForm, receiveForm } from './receiveForm.ts'

/**
 * How long the upload queue of a phone may pause: as long as an unused phone stays signed in. Files of unfinished uploads are kept until
 * then: without them, the queue would complete the upload, and its first photos would be missing.
 */
export const longestRest = 30 * day

/** What an upload is for. */
interface UploadTarget {
  /** What it holds already: a client that did not hear the answer sends the same bytes again. */
  held: readonly Picture[]
  add(picture: Picture): void
  /** Called when a picture is sent again, perhaps with another upload. */
  again?(picture: Picture): void
  /** The photos are part of an order: they do not count for the account's allowance. A wedding has thousands. */
  isOrdered?: boolean
}

/** Receives uploads, and keeps them under `files/`. */
export class Uploads {
  private readonly incoming: string
  /** For files in a day. `basic` is enough for an article with some photos: they come as the camera made them. */
  private readonly allowance = new Allowance({ account: 2e9, address: 20e9, basic: 30e6 }, day)

  constructor(
    private readonly folder: string,
    private readonly clock: Clock,
  ) {
    this.incoming = join(folder, 'incoming')
    // Left over from a server that was stopped during uploads.
    rmSync(this.incoming, { recursive: true, force: true })
  }

  /**
   * Receives the files of the form field `part`, mostly one, and returns the address of the first. `findTarget` checks what the caller may
   * send, and refuses by throwing. It can read the fields of the form as parameters of the call. It runs before the first file is received,
   * and again when one is ready: things may have changed meanwhile.
   */
  async take(
    call: Call,
    part: 'image' | 'images' | 'vcr',
    findTarget: () => UploadTarget,
    // A photo, and its original.
    mostFiles = 2,
  ): Promise<string> {
    let isOrdered: boolean | undefined
    const check = (fields: ReceivedForm['fields']) => {
      Object.assign(call.params, fields)
      isOrdered = findTarget().isOrdered
    }
    const admit = (bytes: number) => this.admit(bytes, isOrdered)
    const form = await receiveForm(call.request, { folder: this.incoming, mostFiles, check, admit })
    Object.assign(call.params, form.fields)
    try {
      const { [part]: files = [], ori_image: originals = [] } = form.files
      const { held, again } = findTarget()
      const addresses: string[] = []
      for (const [place, file] of files.entries()) {
        const known = held.find(({ hash }) => hash === file.hash)
        if (known) again?.(known)
        const keep = () => (part === 'vcr' ? this.keepVideo(file, form) : this.keepPicture(file, originals[place]))
        addresses.push(known?.url ?? (await this.hand(await keep(), findTarget)))
      }
      if (!addresses[0]) throw new Refusal(Answer.unfitPicture, `缺少 ${part}`)
      return addresses[0]
    } finally {
      await form.clear()
    }
  }

  /** Throws if there is no room for so many bytes of pictures, on the disk or for this account. */
  admit(bytes: number, isOrdered = false) {
    const lack = lackOfSpace(this.folder, 'photos')
    if (lack) throw lack
    if (!isOrdered) this.allowance.take(bytes)
  }

  private async hand(picture: Picture, findTarget: () => UploadTarget): Promise<string> {
    try {
      const { held, add } = findTarget()
      // The same photo may have been sent twice at the same time.
      const twin = held.find(({ hash }) => hash === picture.hash)
      if (twin) await this.forget(picture)
      else add(picture)
      return (twin ?? picture).url
    } catch (error) {
      await this.forget(picture)
      throw error
    }
  }

  /** Deletes a file and its scaled copies. Anything else in the folder stays. */
  async remove(address: string) {
    if (!addressForm.test(address)) return
    const file = join(this.folder, address)
    // The file itself first: a copy that is being scaled is then deleted, too (`Pictures.find`).
    await rm(file, { force: true })
    const others = await readdir(dirname(file)).catch(() => [])
    const copies = others.filter((name) => name.startsWith(`${basename(file)}_`))
    for (const name of copies) await rm(join(dirname(file), name), { force: true })
  }

  private async forget({ url, original }: Picture) {
    for (const address of [url, original]) if (address) await this.remove(address)
  }

  private async keepPicture(file: ReceivedFile, chosen?: ReceivedFile): Promise<Picture> {
    const { ending, width, height, hasCameraData } = await describePicture(file)
    await longWork(() => (hasCameraData ? removeCameraData : checkWhole)(file.path))
    const original = chosen && (await this.move(chosen, await endingOfPicture(chosen)))
    return {
      ...this.common(file),
      url: await this.move(file, ending),
      width,
      height,
      ...(original ? { original } : {}),
    }
  }

  private async keepVideo(file: ReceivedFile, { fields }: ReceivedForm): Promise<Picture> {
    const { ending } = await describeVideo(file)
    const side = (key: string) => (/^\d{1,5}(\.\d+)?$/.test(fields[key] ?? '') ? Math.round(Number(fields[key])) : 0)
    return { ...this.common(file), url: await this.move(file, ending), width: side('width'), height: side('height') }
  }

  private common({ name, hash, size }: ReceivedFile) {
    return { name, hash, size, uploadedAt: this.clock.now() }
  }

  /** Moves a file to an address that cannot be guessed. */
  private async move({ path }: ReceivedFile, ending: string): Promise<string> {
    const month = `files/${dayText(this.clock.now()).slice(0, 7).replace('-', '/')}`
    const address = `${month}/${randomBytes(16).toString('hex')}.${ending}`
    await mkdir(join(this.folder, month), { recursive: true })
    await rename(path, join(this.folder, address))
    return address
  }
}
