import { incompleteSeries } from '@/agreed/seriesParts'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import type { SeriesStep } from './seriesSteps'

/** Nothing goes out half: leads to the first step in which something is missing. */
export function tellIncomplete(step: SeriesStep, open: (step: SeriesStep) => void) {
  AlertDialogs.showAlert({
    content: incompleteSeries(step.title),
    onConfirm: () => open(step),
  })
}
