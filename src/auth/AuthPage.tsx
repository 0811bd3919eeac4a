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
  /** Shows the logo above the form: on the login pages. */
  branded?: boolean
  /** At the bottom of the page, or after the form if that is longer. */
  foot?: ReactNode
  children: ReactNode
}

/** The frame of the login and password pages: a bar, a form and a foot. */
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
      {/* A form element, so that the browser offers to store the password. Only buttons submit it, never the keyboard. */}
      <form className={styles.column} onSubmit={(event) => event.preventDefault()}>
        {branded && <img className={styles.sign} src={AppImages.hulorinLogo} alt="Quovix" />}
        <div className={styles.form}>{children}</div>
        <div className={styles.foot}>{foot}</div>
      </form>
    </PageScaffold>
  )
}
