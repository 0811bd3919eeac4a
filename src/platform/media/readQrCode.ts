import type { BarcodeDetector } from 'barcode-detector/ponyfill'

type Reader = Pick<BarcodeDetector, 'detect'>

const formats = ['qr_code'] as const

/** The browser's own reader where it knows QR codes, else one that is fetched from our own address. */
async function openReader(): Promise<Reader> {
  const own = (globalThis as { BarcodeDetector?: typeof BarcodeDetector }).BarcodeDetector
  if ((await own?.getSupportedFormats())?.includes('qr_code'))
    return new (own as typeof BarcodeDetector)({ formats: [...formats] })
  const { BarcodeDetector: Detector, prepareZXingModule } = await import('barcode-detector/ponyfill')
  const { default: address } = await import('zxing-wasm/reader/zxing_reader.wasm?url')
  await prepareZXingModule({ overrides: { locateFile: () => address }, fireImmediately: true })
  return new Detector({ formats: [...formats] })
}

let reader: Promise<Reader> | undefined

/** The text of a QR code in a picture. It fails when the reader cannot be fetched. */
export async function readQrCode(picture: Blob | HTMLVideoElement): Promise<string | undefined> {
  reader ??= openReader()
  // After a failed download, the next call tries again.
  reader.catch(() => {
    reader = undefined
  })
  const [code] = await (await reader).detect(picture)
  return code?.rawValue
}
