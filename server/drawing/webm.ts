/** One element of a WebM file: its id, its length and its content. */
function element(id: number, ...content: (Buffer | number[])[]): Buffer {
  const body = Buffer.concat(content.map((part) => Buffer.from(part)))
  const head = Buffer.alloc(12)
  const idLength = Math.ceil(id.toString(16).length / 2)
  head.writeUIntBE(id, 0, idLength)
  // The length takes eight bytes: 0x01 says that seven more follow.
  head.writeUInt8(0x01, idLength)
  head.writeUIntBE(body.length, idLength + 2, 6)
  return Buffer.concat([head.subarray(0, idLength + 8), body])
}

const number = (value: number) => {
  const buffer = Buffer.alloc(4)
  buffer.writeUInt32BE(value)
  return buffer
}
const decimal = (value: number) => {
  const buffer = Buffer.alloc(8)
  buffer.writeDoubleBE(value)
  return buffer
}
const text = (value: string) => Buffer.from(value)

interface Clip {
  /** VP8 key frames, as lossy WebP pictures hold them. */
  frames: readonly Buffer[]
  width: number
  height: number
  /** Milliseconds of each frame. */
  pace: number
}

/** A silent video. */
export function makeWebm({ frames, width, height, pace }: Clip): Buffer {
  const head = element(
    0x1a45dfa3,
    element(0x4286, [1]),
    element(0x42f7, [1]),
    element(0x42f2, [4]),
    element(0x42f3, [8]),
    element(0x4282, text('webm')),
    element(0x4287, [2]),
    element(0x4285, [2]),
  )
  const info = element(
    0x1549a966,
    element(0x2ad7b1, number(1_000_000)),
    element(0x4489, decimal(frames.length * pace)),
    element(0x4d80, text('demo')),
    element(0x5741, text('demo')),
  )
  const video = element(0xe0, element(0xb0, number(width)), element(0xba, number(height)))
  const track = element(
    0xae,
    element(0xd7, [1]),
    element(0x73c5, [1]),
    element(0x83, [1]),
    element(0x86, text('V_VP8')),
    video,
  )
  // Each cluster holds one frame, so that a player can begin anywhere.
  const clusters = frames.map((frame, index) =>
    element(0x1f43b675, element(0xe7, number(index * pace)), element(0xa3, [0x81, 0, 0, 0x80], frame)),
  )
  const tracks = element(0x1654ae6b, track)
  const first = info.length + tracks.length
  const index = indexOf(clusters, pace, first + indexOf(clusters, pace, 0).length)
  return Buffer.concat([head, element(0x18538067, info, tracks, index, ...clusters)])
}

/** Where each cluster lies. Without it WebKit plays a clip, but never reaches a place in it. */
function indexOf(clusters: readonly Buffer[], pace: number, first: number): Buffer {
  let start = first
  const points = clusters.map((cluster, index) => {
    const position = element(0xb7, element(0xf7, [1]), element(0xf1, number(start)))
    start += cluster.length
    return element(0xbb, element(0xb3, number(index * pace)), position)
  })
  return element(0x1c53bb6b, ...points)
}

/** The frame inside a lossy WebP picture. */
export function frameOf(webp: Buffer): Buffer {
  const start = webp.indexOf('VP8 ')
  return webp.subarray(start + 8, start + 8 + webp.readUInt32LE(start + 4))
}
