import { closeKeyboard } from '@/platform/closeKeyboard'
import { colors } from '@/ui/colors'
import { useDebouncedTap } from '@/ui/visual/DebouncedTapArea'
import { Pill, type PillLook } from './PillButton'

interface StyledButtonProps extends PillLook {
  enabled?: boolean
  /** Makes it a toggle button, selected or not. Its parent decides after each tap whether the value changes. */
  selected?: boolean
  /** The fill while the button is disabled or not selected. */
  secondColor?: string
  onTap?: () => void
}

/** The main button of a page: 保存, 提交. */
export function StyledButton(props: StyledButtonProps) {
  const { enabled = true, selected, color = colors.main, secondColor = colors.faint, onTap, ...look } = props
  const tapOnce = useDebouncedTap(onTap)
  const isOn = look.outlined || (selected ?? enabled)
  const tap = () => {
    closeKeyboard()
    // No debouncing for a toggle: the user may take the choice back at once.
    if (selected === undefined) tapOnce()
    else onTap?.()
  }
  return <Pill {...look} color={isOn ? color : secondColor} aria-pressed={selected} disabled={!enabled} onClick={tap} />
}
