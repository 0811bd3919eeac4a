import { type ReactNode, useState } from 'react'
import { AppImages } from '@/ui/AppImages'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import styles from './AuthFormField.module.css'

/** The grey box around an input and what belongs to it. */
export const AuthFormField = ({ children }: { children: ReactNode }) => <div className={styles.field}>{children}</div>

/** Props that all text fields in these boxes share. */
export const fieldLook = { size: 16, height: 49, showDivider: false }

interface PasswordFieldProps {
  hint: string
  value: string
  onChange: (text: string) => void
  /** Lets the browser fill in the stored password, or propose a new one. */
  autoComplete: 'current-password' | 'new-password'
}

/** A password with an eye that shows it. */
export function PasswordField(field: PasswordFieldProps) {
  const [isHidden, setHidden] = useState(true)
  return (
    <AuthFormField>
      <AppTextField
        {...fieldLook}
        {...field}
        kind={isHidden ? TextInputKind.password : TextInputKind.text}
        maximumLength={20}
      />
      <button
        type="button"
        className={styles.eye}
        aria-label={isHidden ? '显示密码' : '隐藏密码'}
        // The field keeps the focus, and the keyboard stays.
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => setHidden(!isHidden)}
      >
        <img src={isHidden ? AppImages.pwdClose : AppImages.pwdOpen} alt="" />
      </button>
    </AuthFormField>
  )
}
