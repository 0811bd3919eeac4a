/*
 * Shows two kinds of entries in one layout: the class of the entry decides which fields hold its
 * text and its day.
 */
import type { ReactNode } from 'react'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { StoryItem } from '@/models/entries/StoryItem'
import type { WorksItem } from '@/models/entries/WorksItem'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import styles from './EntryTexts.module.css'

interface EntryTextsProps {
  entry: WorksItem | StoryItem
  /** Below them: the place and the mentioned friends. */
  children: ReactNode
}

/** The texts of a work or a story: title, day and text. */
export function EntryTexts({ entry, children }: EntryTextsProps) {
  const { title } = entry
  // TypeScript narrows `entry` through this constant, so the lines below can read fields that only
  // one of the classes has.
  const isStory = entry instanceof StoryItem
  const text = isStory ? entry.content : entry.text
  const date = formatChineseDate(isStory ? entry.create_datetime : entry.make_tm, DateFormat.ZH_YEAR_MONTH_DAY)
  // Missing and empty texts are both falsy and leave no empty element behind.
  return (
    <div className={styles.texts}>
      {title && <h2 className={styles.title}>{title}</h2>}
      {date && (
        <Text size={12} color={colors.faint}>
          {date}
        </Text>
      )}
      {text && (
        <Text size={15} lineHeight={1.7}>
          {text}
        </Text>
      )}
      {children}
    </div>
  )
}
