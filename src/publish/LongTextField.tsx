import { longest } from '@/agreed/limits'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'

interface LongTextFieldProps {
  value: string
  hint: string
  /** The least, in px of the design. */
  height?: number
  onChange: (text: string) => void
}

/** What somebody writes about his pictures. There is no button that empties it: a slip would cost all of it. */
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
