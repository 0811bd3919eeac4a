import { randomBytes } from 'node:crypto'
import { mkdirSync, writeFileSync } from 'node:fs'
import { readFile, rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { Pictures } from '../files/pictures.ts'

/** Bytes of pictures and recordings in chats: files that no request reaches. A demo picture is one of the public ones. */
export class ChatMedia {
  constructor(
    private readonly folder: string,
    private readonly pictures: Pictures,
  ) {
    mkdirSync(join(folder, 'chat'), { recursive: true })
  }

  /** On disk when it returns. */
  keep(bytes: Buffer): string {
    const address = `chat/${randomBytes(16).toString('hex')}`
    writeFileSync(join(this.folder, address), bytes)
    return address
  }

  async read(address: string): Promise<Buffer> {
    if (address.startsWith('chat/')) return readFile(join(this.folder, address))
    const bytes = await this.pictures.read(address)
    if (!bytes) throw new Error(`No picture ${address}`)
    return bytes
  }

  async remove(address: string) {
    if (address.startsWith('chat/')) await rm(join(this.folder, address), { force: true })
  }
}
