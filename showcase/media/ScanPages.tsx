/*
 * Two pages that belong together: one reads a QR code and tells its text, the other draws codes to
 * try it on. The drawing page turns each sample text into an SVG image address, and loads the
 * barcode library only when it is opened.
 */
import { useEffect, useState } from 'react'
import { navigator } from '@/core/navigator'
import { QrScanView } from '@/media/capture/QrScanView'
import { showToast } from '@/platform/showToast'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './forms.module.css'

export function ScanPage() {
  // Without a text the page stays open for another try. With one, the toast shows it and the page
  // closes.
  const tell = async (text: string | undefined) => {
    showToast(text ?? '没有找到二维码')
    if (text) navigator.pop()
  }
  return <QrScanView onScan={tell} header={<CommonAppBar light flat backgroundColor="transparent" />} />
}

/**
 * The keys are the captions and the values are what gets encoded. Both are read in the same order,
 * so a place in one matches the same place in the other.
 */
const texts = {
  分享链接: `${window.location.origin}/web/share/?u=100000301&c=100000201&t=5&d=s1007`,
  普通文字: '今天的光线很好，明天见。',
}

async function drawCode(text: string): Promise<string> {
  const { prepareZXingModule, writeBarcode } = await import('zxing-wasm/writer')
  const { default: address } = await import('zxing-wasm/writer/zxing_writer.wasm?url')
  // Has to come before writeBarcode, which loads the WebAssembly module: otherwise the library
  // would look for it at its own default address and not at the bundled one.
  prepareZXingModule({ overrides: { locateFile: () => address } })
  const { svg } = await writeBarcode(text, { format: 'QRCode' })
  // Encoding is needed because a bare # in the SVG would end the data address early.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

/** Codes for another phone, or for the camera of this one. */
export function CodesPage() {
  const [codes, setCodes] = useState<string[]>([])
  useEffect(() => {
    // Promise.all keeps the order of the texts, whichever code is finished first, and the images
    // appear together.
    Promise.all(Object.values(texts).map(drawCode)).then(setCodes)
  }, [])
  return (
    <PageScaffold bar={<CommonAppBar title="二维码" />} scrolls>
      <div className={styles.codes}>
        {Object.keys(texts).map((name, place) => (
          <figure key={name}>
            <img src={codes[place]} alt={name} />
            <figcaption>{name}</figcaption>
          </figure>
        ))}
      </div>
    </PageScaffold>
  )
}
