import { ExclamationCircleOutline } from 'antd-mobile-icons'
import type { ReactNode } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { rem } from '@/ui/rem'
import styles from './PageStatusView.module.css'
import type { PageView } from './pageView'

interface PageStatusViewProps {
  view: PageView
  /** The page's own sentence for an empty result. */
  emptyText?: ReactNode
  /** Replaces 重新加载~ where the user has to do something else first, such as allow the location. Asked after a failure. */
  retryText?: () => string | undefined
  /** The page has nothing for guests: after a failure they get the login in place of a retry. */
  needsLogin?: boolean
  onRetry: () => void
}

/** Shown in place of a page's content: a spinner, or the message that there is nothing or that it failed, with a retry. */
export function PageStatusView(props: PageStatusViewProps) {
  const { view, emptyText, retryText, needsLogin = false, onRetry } = props
  if (view.phase === 'waiting') return null
  if (view.phase === 'loading') {
    return (
      <div className={styles.status}>
        <SmallSpinner />
      </div>
    )
  }
  const mayLoad = () => !needsLogin || AppGlobals.currentUser !== undefined
  const tap = async () => {
    if (!mayLoad()) await navigator.push(RouteTable.loginMobilePage)
    if (mayLoad()) onRetry()
  }
  return (
    <button type="button" className={styles.status} onClick={tap}>
      {view.phase === 'failed' ? (
        <>
          <ExclamationCircleOutline fontSize={rem(24)} />
          <span>{failure(mayLoad() ? view.text : '未登录')}</span>
          <span className={styles.again}>{mayLoad() ? (retryText?.() ?? '重新加载~') : '登录/注册'}</span>
        </>
      ) : (
        (emptyText ?? '暂无数据')
      )}
    </button>
  )
}

const failure = (text: string | undefined) => (text && ConnectivityMonitor.lastResult !== 'none' ? text : '网络出错了~')
