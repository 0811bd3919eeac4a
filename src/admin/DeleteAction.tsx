import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'

/** The delete button in the top bar of the staff's pages. */
export const DeleteAction = ({ text = '删除', onTap }: { text?: string; onTap: () => void }) => (
  <DebouncedTapArea data-small onTap={onTap}>
    <Text size={13} color={colors.faint}>
      {text}
    </Text>
  </DebouncedTapArea>
)
