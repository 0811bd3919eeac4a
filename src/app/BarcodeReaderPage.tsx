import { useRef } from 'react'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { QrScanView, type ScanSource } from '@/media/capture/QrScanView'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { TitleBar } from '@/ui/bars/TitleBar'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { DeepLinkHandler } from './DeepLinkHandler'
import { handleScannedUrl } from './handleScannedUrl'

/** Scans QR codes of this app: opens a shared link, or signs in a web browser. */
export function BarcodeReaderPage() {
  /** The login code that the user has declined. The camera still sees it, and must not ask again. */
  const declined = useRef<string>(undefined)

  const isHere = rememberPlace(usePageKey())

  const scan = async (text: string | undefined, from: ScanSource) => {
    if (!text) return showToast('照片里没有二维码')
    const link = await handleScannedUrl(text)
    // A large photo takes its time: the user may have left.
    if (!link || !isHere() || (from === 'camera' && text === declined.current)) return
    if (link.type === 'pc_login' && !(await confirmLogin())) {
      declined.current = text
      return
    }
    navigator.pop()
    if (link.type === 'pc_login') await signInBrowser(link.data)
    else DeepLinkHandler.handleLink(new URL(link.data).searchParams)
  }
  return (
    <PageScaffold>
      <QrScanView onScan={scan} header={<TitleBar light flat backgroundColor="transparent" />} />
    </PageScaffold>
  )
}

/** Asks first: with the code of a stranger's browser, that stranger would get into the account. */
const confirmLogin = () => ConfirmDialog.ask('确定在网页上登录你的账号吗？\n如果不是你本人在操作，请取消。', '登录')

async function signInBrowser(token: string) {
  const response = await ApiClient.post('/web/pc_scan/', { token })
  if (!response.ok) showToast(response.reasonOr('登录失败，请重试'))
}
