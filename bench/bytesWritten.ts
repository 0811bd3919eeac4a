import { RecordFile } from '../server/store/RecordFile.ts'

/** The bytes of records that `run` writes. */
export async function bytesWritten(run: () => unknown): Promise<number> {
  const { write } = RecordFile.prototype
  let bytes = 0
  RecordFile.prototype.write = function (kind, key, record) {
    bytes += Buffer.byteLength(kind + key + JSON.stringify(record ?? ''))
    write.call(this, kind, key, record)
  }
  await run()
  RecordFile.prototype.write = write
  return bytes
}
