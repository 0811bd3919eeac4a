/*
 * Lists the steps of a series form, with buttons to preview and to publish it. What has changed is
 * worked out anew on each render and reported to the page through `onChange`. A step is opened on
 * this same form, so its edits come back here through the two subscriptions. Publishing looks for
 * an incomplete step first, and saves only if there is none.
 */
import { useEffect, useState } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useSubject } from '@/core/useSubject'
import type { SeriesType } from '@/models/SeriesType'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { KeptChangesRow } from '@/ui/rows/KeptChangesRow'
import styles from './EditSeriesMenu.module.css'
import { openStep } from './openSeriesEditor'
import type { SeriesPublishForm } from './SeriesPublishForm'
import { saveSeries } from './saveSeries'
import { seriesChanges } from './seriesChanges'
import { firstIncompleteStep, type SeriesStep, seriesSteps } from './seriesSteps'
import { tellIncomplete } from './tellIncomplete'

interface EditSeriesMenuProps {
  written: SeriesPublishForm
  type: SeriesType.Edit | SeriesType.Copy
  /**
   * Called if `saveSeries` gives a falsy result, not if a step is incomplete.
   */
  onRefused: () => void
  /** Called with whether there are unsaved changes. */
  onChange?: (isChanged: boolean) => void
}

/**
 * The steps of an existing series, or of a copy. If unsaved changes are left from an earlier visit, the changed steps are marked, so that
 * the photographer does not publish an old price unnoticed.
 */
export function EditSeriesMenu({ written, type, onRefused, onChange }: EditSeriesMenuProps) {
  // The results are not used. The subscriptions make the menu render again, and the code below
  // reads the current values from `written`.
  useSubject(written.form, (form) => form)
  useSubject(written.images, (images) => images)
  const { form, sections } = seriesChanges(written)
  // `in` looks for the key, not its value: a changed field that is now empty still counts.
  const isChanged = ({ keys, section }: SeriesStep) =>
    keys.some((key) => key in form) || sections.some((change) => change.section === section)
  const hasChanges = seriesSteps.some(isChanged)
  // Only the first render sets this from `hasChanges`, so edits made during this visit show
  // neither the row nor the marks.
  const [isLeftOver, setLeftOver] = useState(hasChanges)
  useEffect(() => onChange?.(hasChanges), [onChange, hasChanges])

  // `SeriesPublishForm.of` returns the form that was taken up last, and throws if there is none,
  // so `takeUp` must come before the step opens.
  const open = (step: SeriesStep) => {
    written.takeUp()
    openStep(step, type)
  }
  const publish = async () => {
    const missing = firstIncompleteStep(written.form.value, written.images.value, type)
    if (missing) tellIncomplete(missing, open)
    else if (!(await saveSeries(written, type))) onRefused()
  }
  const drop = () => {
    written.startAgain()
    setLeftOver(false)
  }

  return (
    <div className={styles.menu}>
      <h2>{written.form.value.title}</h2>
      {isLeftOver && <KeptChangesRow onDrop={drop} />}
      <ul>
        {seriesSteps.map((step) => (
          <li key={step.title}>
            {step.title}
            {isLeftOver && isChanged(step) && <small>已修改</small>}
            <StyledButton width={48} height={24} size={10} onTap={() => open(step)}>
              编辑
            </StyledButton>
          </li>
        ))}
      </ul>
      <div className={styles.actions}>
        <StyledButton
          width={90}
          height={32}
          color={colors.faint}
          onTap={() => navigator.push(RouteTable.seriesDetailPage, { goodDetailType: 'Edit', draft: written.preview })}
        >
          预览
        </StyledButton>
        <StyledButton width={90} height={32} onTap={publish}>
          立刻发布
        </StyledButton>
      </div>
    </div>
  )
}
