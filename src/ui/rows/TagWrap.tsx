import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import styles from './TagWrap.module.css'

interface TagWrapProps {
  items: readonly string[]
  /** Shown before each item: "@" for people. */
  prefix?: string
}

/** The chosen tags or people under an editor. */
export function TagWrap({ items, prefix = '' }: TagWrapProps) {
  return (
    <ul className={styles.wrap}>
      {items.map((item) => (
        <li key={item}>
          <Text size={15} color={colors.text}>
            {prefix + item}
          </Text>
        </li>
      ))}
    </ul>
  )
}
