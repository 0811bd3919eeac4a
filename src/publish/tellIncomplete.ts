import { incompleteSeries } from '@/agreed/seriesParts'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import type { SeriesStep } from './seriesSteps'

/** Tells which step is incomplete, and opens it when the user agrees. */
export function tellIncomplete(step: SeriesStep, open: (step: SeriesStep) => void) {
  AlertDialogs.showAlert({
    content: incompleteSeries(step.title),
    onConfirm: () => open(step),
  })
}
