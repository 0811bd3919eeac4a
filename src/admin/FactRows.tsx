import { copyToClipboard } from '@/platform/copyToClipboard'
import { callPhone } from '@/platform/openUrl'
import { showToast } from '@/platform/showToast'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './FactRows.module.css'

interface FactRowsProps {
  facts: Record<string, string | undefined>
  /** The label of the phone number: a tap calls it. */
  phone?: string
}

async function copy(label: string, value: string) {
  showToast((await copyToClipboard(value)) ? `复制${label}成功` : '复制失败')
}

/** The facts of a case. A tap copies a value, for the staff's other tools. */
export const FactRows = ({ facts, phone }: FactRowsProps) => (
  <dl className={styles.facts}>
    {Object.entries(facts).map(([label, value = '']) => (
      <DebouncedTapArea
        key={label}
        className={styles.fact}
        disabled={!value}
        onTap={() => (label === phone ? callPhone(value) : copy(label, value))}
      >
        <dt>{label}</dt>
        <dd>{value}</dd>
      </DebouncedTapArea>
    ))}
  </dl>
)
