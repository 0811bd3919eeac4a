import { closeKeyboard } from '@/platform/closeKeyboard'
import { colors } from '@/ui/colors'
import { useDebouncedTap } from '@/ui/visual/DebouncedTapArea'
import { Pill, type PillLook } from './PillButton'

interface StyledButtonProps extends PillLook {
  enabled?: boolean
  /** Makes it a choice among others, chosen or not: its owner answers each tap with a new value, or with the same. */
  selected?: boolean
  /** Of the fill while it is not enabled or not chosen. */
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
    // A choice may be taken back at once.
    if (selected === undefined) tapOnce()
    else onTap?.()
  }
  return <Pill {...look} color={isOn ? color : secondColor} aria-pressed={selected} disabled={!enabled} onClick={tap} />
}
