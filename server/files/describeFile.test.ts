import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { crc32 } from 'node:zlib'
import { expect, it, onTestFinished } from 'vitest'
import { describePicture } from './describeFile.ts'
import type { ReceivedFile } from './receiveForm.ts'

/** The beginning of a PNG, which tells its size: the whole of a large one takes seconds to make. */
function beginningOfPng(side: number, isInterlaced: boolean) {
  const chunk = (type: string, data: number[]) => {
    const content = Buffer.concat([Buffer.from(type), Buffer.from(data)])
    const frame = Buffer.alloc(8)
    frame.writeUInt32BE(data.length)
    frame.writeUInt32BE(crc32(content), 4)
    return Buffer.concat([frame.subarray(0, 4), content, frame.subarray(4)])
  }
  const bytesOf = (value: number) => [0, 0, value >> 8, value & 255]
  const header = [...bytesOf(side), ...bytesOf(side), 8, 2, 0, 0, Number(isInterlaced)]
  return Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), chunk('IHDR', header), chunk('IDAT', [0])])
}

it.each([
  ['accepts a large picture', 16_000, false, true],
  ['accepts an interlaced one that a camera may have made', 10_000, true, true],
  ['refuses a larger interlaced one, because it takes as much memory as it has pixels', 16_000, true, false],
])('%s', async (_, side, isInterlaced, isAccepted) => {
  const folder = await mkdtemp(join(tmpdir(), 'quovix-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const path = join(folder, 'picture')
  await writeFile(path, beginningOfPng(side, isInterlaced))
  const found = describePicture({ path, size: 100, isCut: false } as ReceivedFile)
  if (isAccepted) expect(await found).toMatchObject({ width: side, height: side })
  else await expect(found).rejects.toThrow('文件无法读取')
})
