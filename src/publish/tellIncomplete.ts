import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import type { SeriesStep } from './seriesSteps'

/** Nothing goes out half: leads to the first step in which something is missing. */
export function tellIncomplete(step: SeriesStep, open: (step: SeriesStep) => void) {
  AlertDialogs.showAlert({
    content: `您的摄影服务「${step.title}」不完整,请修改后再发布`,
    onConfirm: () => open(step),
  })
}
