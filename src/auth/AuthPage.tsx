import type { ReactNode } from 'react'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './AuthPage.module.css'

interface AuthPageProps {
  title: string
  /** As in the top bar. */
  leading?: ReactNode
  actions?: ReactNode
  /** Under the sign of the app: where people come in. */
  branded?: boolean
  /** At the lower edge, and behind the form where that needs the room. */
  foot?: ReactNode
  children: ReactNode
}

/** The frame of the pages where somebody identifies himself: a bar, a form, and what stands at its foot. */
export function AuthPage({ title, leading, actions, branded, foot, children }: AuthPageProps) {
  const bar = (
    <CommonAppBar
      flat
      title={<span className={styles.title}>{title}</span>}
      backgroundColor={branded ? 'transparent' : undefined}
      {...{ leading, actions }}
    />
  )
  return (
    <PageScaffold scrolls bar={bar} className={branded ? styles.branded : undefined}>
      {/* A form, so that the phone offers to keep the password. Buttons send it, never the keyboard. */}
      <form className={styles.column} onSubmit={(event) => event.preventDefault()}>
        {branded && <img className={styles.sign} src={AppImages.hulorinLogo} alt="Quovix" />}
        <div className={styles.form}>{children}</div>
        <div className={styles.foot}>{foot}</div>
      </form>
    </PageScaffold>
  )
}
