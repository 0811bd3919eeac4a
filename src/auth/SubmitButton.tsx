import { useState } from 'react'
import { oneAtATime } from '@/core/oneAtATime'
import { StyledButton } from '@/ui/controls/StyledButton'
import styles from './SubmitButton.module.css'

interface SubmitButtonProps {
  children: string
  /** Further taps count for nothing until it has ended. */
  onTap: () => unknown
}

/** Under each form of the login. */
export function SubmitButton({ children, onTap }: SubmitButtonProps) {
  const [run] = useState(oneAtATime)
  return (
    <StyledButton width={268} height={44} size={16} className={styles.button} onTap={() => run(onTap)}>
      {children}
    </StyledButton>
  )
}
