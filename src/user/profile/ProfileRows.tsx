import { colors } from '@/ui/colors'
import { AppTextField, type TextInputKind } from '@/ui/controls/AppTextField'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './ProfileRows.module.css'

interface RowProps {
  label: string
  hint?: string
  value?: string
}

interface TextRowProps extends RowProps {
  /** In characters. */
  longest: number
  kind?: TextInputKind
  onChange: (text: string) => void
}

/** A row with a text field. */
export function TextRow({ label, hint = `请输入${label}`, value = '', longest, ...field }: TextRowProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the control is inside the field
    <label className={styles.row}>
      <span>{label}</span>
      <AppTextField
        {...field}
        size={15}
        color={colors.text}
        height={40}
        hint={hint}
        value={value}
        maximumLength={longest}
      />
    </label>
  )
}

interface ChoiceRowProps extends RowProps {
  /** Left out: the value is read-only. */
  onTap?: () => void
}

/** A row whose value is chosen in a sheet or on another page. */
export function ChoiceRow({ label, hint = `请输入${label}`, value, onTap }: ChoiceRowProps) {
  return (
    <DebouncedTapArea className={styles.row} onTap={onTap}>
      <span>{label}</span>
      <span className={styles.value} data-empty={value ? undefined : ''}>
        {value || hint}
      </span>
    </DebouncedTapArea>
  )
}
