import { longest } from '@/agreed/limits'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'

interface LongTextFieldProps {
  value: string
  hint: string
  /** Minimum height, in px of the design. */
  height?: number
  onChange: (text: string) => void
}

/** The long text of an entry. It has no clear button: one wrong tap would delete all of it. */
export const LongTextField = ({ height = 145, ...field }: LongTextFieldProps) => (
  <AppTextField
    {...field}
    kind={TextInputKind.multiline}
    lines={100}
    height={height}
    maximumLength={longest.text}
    showDivider={false}
    isPlain
  />
)
