export enum QVImageFormat {
  unknow,
  jpeg,
  png,
  gif,
  tiff,
  webp,
  heic,
  heif,
}

/** Formats told apart by one byte. */
const firstBytes: Record<number, QVImageFormat> = {
  255: QVImageFormat.jpeg,
  137: QVImageFormat.png,
  71: QVImageFormat.gif,
  73: QVImageFormat.tiff,
  77: QVImageFormat.tiff,
}

const headLength = 12

/** The other formats are told apart by their first twelve bytes. */
const heads: [RegExp, QVImageFormat][] = [
  [/^RIFF/, QVImageFormat.webp],
  [/^\0.*(heic|heis|heix|hevc|hevx)/s, QVImageFormat.heic],
  [/^\0.*(mif1|msf1)/s, QVImageFormat.heif],
]

/** Names the format of a picture from its first bytes, without decoding it. */
export const ImageTypeSniffer = {
  detect(bytes: Uint8Array): QVImageFormat {
    const known = firstBytes[bytes[0] as number]
    if (known || bytes.length < headLength) return known ?? QVImageFormat.unknow
    const head = String.fromCharCode(...bytes.subarray(0, headLength))
    return heads.find(([pattern]) => pattern.test(head))?.[1] ?? QVImageFormat.unknow
  },
}
