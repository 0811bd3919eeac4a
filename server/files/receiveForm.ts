import { createHash, randomBytes } from 'node:crypto'
import { createWriteStream } from 'node:fs'
import { mkdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import type { FastifyRequest } from 'fastify'
import { Answer } from '../../src/agreed/answers.ts'
import { largest } from '../../src/agreed/limits.ts'
import { Refusal } from '../call.ts'

/** A file of a form. It lies in a folder for incoming files until it is moved. */
export interface ReceivedFile {
  path: string
  /** As it was called on the phone. */
  name: string
  size: number
  /** SHA-256 of the bytes. */
  hash: string
  /** Larger than the largest file that is accepted: the end is missing. */
  isCut: boolean
}

export interface ReceivedForm {
  fields: Record<string, string>
  /** By the name of their field, which several may share. */
  files: Record<string, ReceivedFile[]>
  /** Deletes the files that were not moved. */
  clear(): Promise<void>
}

/** Longer than any phone allows. */
const longestName = 255
/** Limited, because fields are held in memory. */
const fieldLimits = { fields: 50, fieldSize: 1000 }

interface FormOptions {
  folder: string
  mostFiles: number
  /** Looks at the fields that stand before the first file, and refuses the form by throwing. */
  check: (fields: ReceivedForm['fields']) => void
  /** Called for each chunk of a file. Throws if there is no room for it. */
  admit: (bytes: number) => void
}

/** Reads a form and streams its files to the disk. Of a form that breaks off or is refused nothing stays. */
export async function receiveForm(request: FastifyRequest, options: FormOptions): Promise<ReceivedForm> {
  const { folder, mostFiles, check, admit } = options
  const fields: Record<string, string> = {}
  const files: Record<string, ReceivedFile[]> = {}
  const paths: string[] = []
  const clear = async () => {
    for (const path of paths) await rm(path, { force: true })
  }
  if (!request.isMultipart()) return { fields, files, clear }
  await mkdir(folder, { recursive: true })
  try {
    for await (const part of request.parts({ limits: { ...fieldLimits, fileSize: largest.video, files: mostFiles } })) {
      if (part.type === 'field') {
        fields[part.fieldname] = String(part.value)
        continue
      }
      if (paths.length === 0) check(fields)
      const name = part.filename ?? ''
      if (name.length > longestName) throw new Refusal(Answer.unfit, '文件名过长')
      const path = join(folder, randomBytes(16).toString('hex'))
      paths.push(path)
      const hash = createHash('sha256')
      let size = 0
      const measure = async function* (chunks: AsyncIterable<Buffer>) {
        for await (const chunk of chunks) {
          admit(chunk.length)
          hash.update(chunk)
          size += chunk.length
          yield chunk
        }
      }
      await pipeline(part.file, measure, createWriteStream(path))
      const isCut = part.file.truncated
      const file = { path, name, size, hash: hash.digest('hex'), isCut }
      files[part.fieldname] = [...(files[part.fieldname] ?? []), file]
    }
  } catch (error) {
    await clear()
    // Read and drop the rest of the request: browsers look at the answer only after they have sent everything.
    request.raw.unpipe().resume()
    const isBrokenOff = request.raw.destroyed && !request.raw.complete
    if (isBrokenOff) throw new Refusal(Answer.unfitPicture, '上传中断')
    // For a malformed form the parser throws a plain `Error`. Those of the disk have a `code`.
    const isNoForm = error instanceof Error && error.constructor === Error && !('code' in error)
    throw isNoForm ? new Refusal(Answer.unfit, '表单无法读取') : error
  }
  return { fields, files, clear }
}
