/*
 * Collects the title of a series and the answers that describe its photos. Names, labels and
 * limits of the questions come from SeriesSettingsCache, while the chosen codes live in the form
 * of useSeriesStep. Row questions open another page and wait for its answer; group questions are
 * toggled in place as chips. Both paths end in change, and codesIn lets the rest of the code treat
 * a single code and a list alike.
 */
import { longest } from '@/agreed/limits'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { showCityPickerPage } from '@/map/region/CityPicker'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { showToast } from '@/platform/showToast'
import { isAnswered, stepOf } from '@/publish/seriesSteps'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { AppTextField } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { placeText } from '@/works/placeText'
import styles from './PublishSeriesPage.module.css'
import { SeriesStepFrame } from './SeriesStepFrame'
import { type SeriesStepProps, useSeriesStep } from './useSeriesStep'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/publishSeriesPage': SeriesStepProps
  }
}

/**
 * Counted in characters. A place of 18 stays whole; one of 20 is cut to its first 18 and gets
 * three dots.
 */
const longestPlace = 18

/** Questions of the settings: `rows` open a page with the answers, `groups` show them on this page. */
const rows = ['category', 'style', 'limit', 'scene', 'service']
/**
 * `width` is that of each chip in the group.
 */
const groups = [
  { key: 'members', width: 67 },
  { key: 'others', width: 77 },
]

/** The chosen codes. The form holds a single answer as a text, several as a list. */
const codesIn = (value: unknown) =>
  [value].flat().filter((code): code is string => typeof code === 'string' && code !== '')

/** The labels of what was chosen. */
function answerText(form: SeriesPageRecord, key: string): string {
  // A question with a table of labels is answered from that table. Without one the place is shown,
  // whatever the key, so a further question without a table would need a branch of its own.
  const { data } = SeriesSettingsCache.settings[key] ?? {}
  if (typeof data === 'object') {
    // Codes '2' and '5' become their two labels with a comma between. A lone '2' is read as a list
    // of one, and empty codes are dropped.
    return codesIn(form[key])
      .map((code) => data[code])
      .join(', ')
  }
  const place = placeText(form.limit).replace('·', '')
  return place.length > longestPlace ? `${place.slice(0, longestPlace)}...` : place
}

/** The title of a series, and the questions about the kind of photos that it offers. */
export function PublishSeriesPage({ series_type }: SeriesStepProps) {
  const work = useSeriesStep(stepOf(RouteTable.publishSeriesPage), series_type)
  const { form, change } = work
  const { title = '', category = '' } = form

  const choose = async (key: string) => {
    closeKeyboard()
    // The place has a picker of its own and never reaches the page with answers. A falsy result
    // leaves the earlier place in the form.
    if (key === 'limit') {
      const limit = await showCityPickerPage(form.limit)
      return limit && change({ limit })
    }
    // The styles on offer depend on the category, so without one there would be nothing to pick
    // from.
    if (key === 'style' && !category) return showToast('请先选择摄影服务类目')
    const select = codesIn(form[key])
    const answer = await navigator.push(RouteTable.selectSeriesPage, { type: key, select, category: String(category) })
    // The answer is a single code or a list, depending on the question. Going back without an
    // answer and confirming an empty list both end here, and the earlier answer stays.
    if (codesIn(answer).length === 0) return
    // Each category has styles of its own, so a new one clears the chosen styles.
    change({ [key]: answer, ...(key === 'category' && { style: [] }) })
  }
  const toggle = (key: string, code: string) => {
    const codes = codesIn(form[key])
    // A question without a maximum in the settings takes any number of answers. Once the limit is
    // reached, tapping a further chip does nothing, but chosen ones can still be removed.
    const { max = Number.POSITIVE_INFINITY } = SeriesSettingsCache.settings[key] ?? {}
    if (codes.includes(code)) change({ [key]: codes.filter((other) => other !== code) })
    // `<=` is intended: one answer more than `max` is accepted.
    else if (codes.length <= max) change({ [key]: [...codes, code] })
  }
  // The warning waits until work.hasTried is set, so a fresh form does not open full of warnings.
  const labelOf = (name: string, isMissing: boolean) => (
    <span className={styles.name}>
      {name}
      {isMissing && work.hasTried && <img src={AppImages.circleWarning} alt="未填写" />}
    </span>
  )
  const questionOf = (key: string) => {
    const { name = '', data } = SeriesSettingsCache.settings[key] ?? {}
    const isMissing = !isAnswered(form, key)
    // Without a table the list is empty and a group draws no chips. Object.entries puts
    // integer-like codes first in ascending order, whatever their order in the settings.
    return { label: labelOf(name, isMissing), isMissing, answers: typeof data === 'object' ? Object.entries(data) : [] }
  }

  return (
    <SeriesStepFrame work={work} buttonWidth={84}>
      <div className={styles.form}>
        <h2 className={styles.heading}>摄影服务标题</h2>
        <AppTextField
          value={title}
          onChange={(text) => change({ title: text })}
          hint="所在城市+摄影服务类别+风格特色"
          size={14}
          color={colors.dark}
          maximumLength={longest.seriesTitle}
        />
        {rows.map((key) => {
          // An open question shows 全部 in place of an answer, even before the warning appears.
          const { label, isMissing } = questionOf(key)
          return (
            <DebouncedTapArea key={key} className={styles.row} onTap={() => choose(key)}>
              {label}
              <span className={isMissing ? styles.open : styles.answer}>
                {isMissing ? '全部' : answerText(form, key)}
              </span>
              <img src={AppImages.rightArrow} alt="" className={styles.arrow} />
            </DebouncedTapArea>
          )
        })}
        {groups.map(({ key, width }) => {
          const { label, answers } = questionOf(key)
          return (
            <section key={key}>
              <h2 className={styles.heading}>
                {label}
                <small>可多选</small>
              </h2>
              <div className={styles.chips}>
                {answers.map(([code, text]) => (
                  <StyledButton
                    key={code}
                    selected={codesIn(form[key]).includes(code)}
                    width={width}
                    height={28}
                    size={12}
                    onTap={() => toggle(key, code)}
                  >
                    {text}
                  </StyledButton>
                ))}
              </div>
            </section>
          )
        })}
      </div>
    </SeriesStepFrame>
  )
}
