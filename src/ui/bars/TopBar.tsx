import type { ReactNode } from 'react'
import { navigator } from '@/core/navigator'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { AppImages } from '@/ui/AppImages'
import styles from './TopBar.module.css'

export interface TopBarProps {
  title?: ReactNode
  /** Stands in place of the back arrow; `null` leaves the place empty. */
  leading?: ReactNode
  /** Words, icons or pills at the end. Give small ones `data-small`. */
  actions?: ReactNode
  /** Without a shadow. */
  flat?: boolean
  backgroundColor?: string
  /** Instead of closing the page. */
  onBack?: () => void
  /** White arrow and texts, for a dark ground. */
  light?: boolean
  /** In place of the title, as wide as there is room: tabs, a search field. */
  middle?: ReactNode
  /** Under the row: a progress, tabs. */
  bottom?: ReactNode
}

/** What both top bars share. They reach up under the phone's status bar. */
export function TopBar(props: TopBarProps & { tall?: boolean }) {
  const { title, leading, actions, flat, backgroundColor, onBack, tall, light = false, middle, bottom } = props
  const looks = [styles.bar, tall && styles.tall, flat && styles.flat, light && styles.light]
  return (
    <header className={looks.filter(Boolean).join(' ')} style={{ backgroundColor }}>
      <div className={styles.row}>
        <div className={styles.leading}>
          {leading === undefined ? <BackButton light={light} onBack={onBack} /> : leading}
        </div>
        {middle ? <div className={styles.middle}>{middle}</div> : <h1 className={styles.title}>{title}</h1>}
        <div className={styles.actions}>{actions}</div>
      </div>
      {bottom}
    </header>
  )
}

function BackButton({ light, onBack }: { light: boolean; onBack?: () => void }) {
  const goBack = () => {
    closeKeyboard()
    if (onBack) onBack()
    else navigator.pop()
  }
  return (
    <button type="button" className={styles.back} aria-label="返回" onClick={goBack}>
      <img src={light ? AppImages.backWhite : AppImages.backGray} alt="" />
    </button>
  )
}
