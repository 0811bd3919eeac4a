import { useState } from 'react'
import { useSubject } from '@/core/useSubject'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { FilterColumn } from './FilterColumn'
import styles from './StyleFilterPanel.module.css'

export interface ChosenStyle {
  /** That of a style, or of a whole category. */
  code: string
  title: string
  /** Index of the category that it was chosen in: some styles belong to several. */
  category: number
}

interface StyleFilterPanelProps {
  chosen: ChosenStyle | undefined
  /** Nothing when the chosen one is tapped again. */
  onChosen: (style: ChosenStyle | undefined) => void
}

/** Categories, and the styles that go with the open one. */
export function StyleFilterPanel({ chosen, onChosen }: StyleFilterPanelProps) {
  const settings = useSubject(SeriesSettingsCache.received, () => SeriesSettingsCache.settings)
  const categories = SeriesSettingsCache.answersTo('category')
  const styleNames = SeriesSettingsCache.answersTo('style')
  const [category, setCategory] = useState(chosen?.category ?? 0)
  const whole = Object.keys(categories)[category]
  if (whole === undefined) return null
  const options = [
    { code: whole, title: '不限风格' },
    ...(settings.category?.choose?.[whole] ?? []).flatMap((code) => {
      const title = styleNames[code]
      return title ? [{ code, title }] : []
    }),
  ]
  const index = chosen?.category === category ? options.findIndex(({ code }) => code === chosen.code) : undefined
  return (
    <div className={styles.panel}>
      <FilterColumn leading names={Object.values(categories)} chosen={category} onTap={setCategory} />
      <FilterColumn
        key={whole}
        ticked
        names={options.map(({ title }) => title)}
        chosen={index}
        onTap={(tapped) => {
          const option = options[tapped]
          if (option) onChosen(tapped === index ? undefined : { ...option, category })
        }}
      />
    </div>
  )
}
