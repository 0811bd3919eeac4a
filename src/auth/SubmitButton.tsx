import { useRef, useState } from 'react'
import { oneAtATime } from '@/core/oneAtATime'
import { StyledButton } from '@/ui/controls/StyledButton'
import styles from './SubmitButton.module.css'

interface SubmitButtonProps {
  children: string
  /** What has to be filled in. While one of these is missing, a tap only puts the cursor into the first empty field. */
  needs?: string[]
  /** Further taps are ignored until it has ended. */
  onTap: () => unknown
}

/** The submit button of the login and password forms. */
export function SubmitButton({ children, needs = [], onTap }: SubmitButtonProps) {
  const [run] = useState(oneAtATime)
  const ref = useRef<HTMLButtonElement>(null)
  const tap = () => {
    if (needs.every(Boolean)) run(onTap)
    else ref.current?.form?.querySelector<HTMLInputElement>('input:placeholder-shown')?.focus()
  }
  return (
    <StyledButton ref={ref} width={268} height={44} size={16} className={styles.button} onTap={tap}>
      {children}
    </StyledButton>
  )
}
