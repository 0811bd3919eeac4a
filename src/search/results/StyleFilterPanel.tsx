import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { useSeriesSettings } from '@/storage/useSeriesSettings'
import { FilterColumn } from './FilterColumn'
import styles from './StyleFilterPanel.module.css'

export interface ChosenStyle {
  /** The code of a style, or of a whole category. */
  code: string
  title: string
  /** Index of the category that it was chosen in: some styles belong to several. */
  category: number
}

interface StyleFilterPanelProps {
  /** Index of the open category. */
  category: number
  onCategory: (category: number) => void
  chosen: ChosenStyle | undefined
  onChosen: (style: ChosenStyle) => void
}

/** Categories, and the styles that go with the open one. */
export function StyleFilterPanel({ category, onCategory, chosen, onChosen }: StyleFilterPanelProps) {
  const settings = useSeriesSettings()
  const categories = SeriesSettingsCache.answersTo('category')
  const styleNames = SeriesSettingsCache.answersTo('style')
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
      <FilterColumn leading names={Object.values(categories)} chosen={category} onTap={onCategory} />
      <FilterColumn
        key={whole}
        ticked
        names={options.map(({ title }) => title)}
        chosen={index}
        onTap={(tapped) => {
          const option = options[tapped]
          if (option) onChosen({ ...option, category })
        }}
      />
    </div>
  )
}
