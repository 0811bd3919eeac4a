import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { transfer } from '@/net/transfer'
import { isIos } from '@/platform/isIos'
import { saveToPhone } from '@/platform/media/gallery'
import { openUrl } from '@/platform/openUrl'
import { parseUrl } from '@/platform/parseUrl'
import { showToast } from '@/platform/showToast'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import styles from './VersionChecker.module.css'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/appUpdatePage': VersionCheckerProps
  }
}

const packageName = 'quovixnest.apk'

/** Only packages over https, or from the app's own server, are trusted. */
const isTrusted = (address: string) => {
  const url = parseUrl(address)
  return url?.protocol === 'https:' || url?.origin === window.location.origin
}

/** Downloads the package, and reports the progress in percent. */
async function loadPackage(address: string, onProgress: (percent: number) => void): Promise<File> {
  const { data } = await transfer('blob', address, {
    onDownload: (received, total) => onProgress(total ? Math.floor((received / total) * 100) : 50),
  })
  return new File([data], packageName, { type: 'application/vnd.android.package-archive' })
}

interface VersionCheckerProps {
  download_url?: string
  desc?: string
}

/** The offer of a new version, over the page below. */
export function VersionChecker({ download_url, desc }: VersionCheckerProps) {
  const [progress, setProgress] = useState(0)
  const isHere = rememberPlace(usePageKey())

  const start = async (address = '') => {
    if (!isTrusted(address)) {
      showToast('下载地址无效')
      return
    }
    if (isIos()) {
      openUrl(address)
      return
    }
    setProgress(1)
    try {
      // The browser asks the user what to do with it.
      saveToPhone(await loadPackage(address, (percent) => setProgress(Math.min(99, Math.max(1, percent)))))
      // The download goes on after Back, so another page may be open by now.
      if (isHere()) navigator.pop()
    } catch {
      setProgress(0)
      showToast('下载失败，请重试')
    }
  }

  return (
    <div className={styles.layer}>
      {progress < 1 ? (
        <section className={styles.box}>
          <h2>升级到最新版本</h2>
          <p className={styles.description}>{desc}</p>
          <div className={styles.buttons}>
            <button type="button" data-small className={styles.now} onClick={() => start(download_url)}>
              立即更新
            </button>
            <button type="button" data-small className={styles.later} onClick={() => navigator.pop()}>
              稍后再说
            </button>
          </div>
        </section>
      ) : (
        <section className={styles.box}>
          <ProgressRing percent={progress} />
          <h2>Quovix摄影师预约正在下载</h2>
        </section>
      )}
    </div>
  )
}

function ProgressRing({ percent }: { percent: number }) {
  return (
    <div className={styles.ring} role="progressbar" aria-valuenow={percent}>
      <svg viewBox="0 0 120 120" aria-hidden="true">
        <circle cx="60" cy="60" r="53" />
        <circle cx="60" cy="60" r="53" pathLength="100" strokeDasharray={`${percent} 100`} />
      </svg>
      <span>{percent}%</span>
    </div>
  )
}
