import { randomBytes } from 'node:crypto'
import { rmSync } from 'node:fs'
import { mkdir, readdir, rename, rm } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { Answer } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import { type Clock, day, dayText } from '../clock.ts'
import { longWork } from '../inTurn.ts'
import type { Picture } from '../tables/pictures.ts'
import { checkWhole, describePicture, describeVideo, removeCameraData } from './describeFile.ts'
import { type ReceivedFile, type ReceivedForm, receiveForm } from './receiveForm.ts'

/** A phone's upload queue may rest that long. Only then is deleted what an unfinished upload has left here. */
export const longestRest = 7 * day

/** What an upload is for. */
interface UploadTarget {
  /** What it holds already: a client that did not hear the answer sends the same bytes again. */
  held: readonly Picture[]
  add(picture: Picture): void
  /** The same has come again, perhaps with another upload. */
  again?(picture: Picture): void
}

/** Takes in what users send and keeps it under `files/`. */
export class Uploads {
  private readonly incoming: string

  constructor(
    private readonly folder: string,
    private readonly clock: Clock,
  ) {
    this.incoming = join(folder, 'incoming')
    // Left by a server that was stopped in the middle.
    rmSync(this.incoming, { recursive: true, force: true })
  }

  /**
   * Takes the files in `part`, mostly one, and answers the address of the first. `findTarget` looks at who asks and what
   * for, and refuses by throwing; the fields of the form are parameters of the call by then. It is asked before the first
   * file is taken in, and again when one is ready: time has passed.
   */
  async take(
    call: Call,
    part: 'image' | 'images' | 'vcr',
    findTarget: () => UploadTarget,
    // A photo, and its original.
    mostFiles = 2,
  ): Promise<string> {
    const check = (fields: ReceivedForm['fields']) => {
      Object.assign(call.params, fields)
      findTarget()
    }
    const form = await receiveForm(call.request, { folder: this.incoming, mostFiles, check })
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

  private async hand(picture: Picture, findTarget: () => UploadTarget): Promise<string> {
    try {
      const { held, add } = findTarget()
      // The same photo may have come twice side by side.
      const twin = held.find(({ hash }) => hash === picture.hash)
      if (twin) await this.forget(picture)
      else add(picture)
      return (twin ?? picture).url
    } catch (error) {
      await this.forget(picture)
      throw error
    }
  }

  /** With the small copies that phones have asked for. */
  async remove(address: string) {
    const file = join(this.folder, address)
    // First: no new copy stays without it.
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
    const original = chosen && (await this.move(chosen, (await describePicture(chosen)).ending))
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

  /** Gives the file an address that nobody can guess. */
  private async move({ path }: ReceivedFile, ending: string): Promise<string> {
    const month = `files/${dayText(this.clock.now()).slice(0, 7).replace('-', '/')}`
    const address = `${month}/${randomBytes(16).toString('hex')}.${ending}`
    await mkdir(join(this.folder, month), { recursive: true })
    await rename(path, join(this.folder, address))
    return address
  }
}
