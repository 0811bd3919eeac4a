import sharp from 'sharp'

/** Photos of 24 megapixels and 20 MB, by their numbers, each a little different. */
export async function largePhotos(): Promise<(index: number) => Buffer> {
  const noise = { type: 'gaussian', mean: 128, sigma: 40 } as const
  const photo = await sharp({ create: { width: 6000, height: 4000, channels: 3, background: 'black', noise } })
    .jpeg({ quality: 95 })
    .toBuffer()
  // The first values of the quantization table. Changing one gives another photo of the same size.
  const table = photo.indexOf(Buffer.from([0xff, 0xdb])) + 6
  return (index) => {
    const copy = Buffer.from(photo)
    copy[table + (index % 8)] = 10 + index
    return copy
  }
}
