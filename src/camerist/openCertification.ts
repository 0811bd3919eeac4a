/*
 * Leads a user through the application, beginning with an upload of it that may still be in the
 * queue. The result of each visit to the page decides whether it opens again, the series editor
 * follows, or nothing more happens.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { sentForms } from '@/media/upload/sentForms'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { showToast } from '@/platform/showToast'
import { openSeriesEditor } from '@/publish/openSeriesEditor'
import { AuthCameristType } from './CertificationStatusBloc'

/** Opens the application to become a photographer: the form, its progress or the answer, and after a refusal the form again. */
export async function openCertification() {
  const sent = UploadImageTaskManager.instance.taskById('uploadIDCard')
  if (sent && !sent.isRefused) return showToast('正在上传资料中')
  // Awaited, so that the refused form is given back and its task handled before the page opens.
  if (sent) await sentForms.giveBack(sent, (task) => UploadImageTaskManager.instance.removeTask(task))
  let typeIn: unknown = AuthCameristType.FirstEnter
  // A result outside `waysIn`, such as undefined, ends the loop.
  while (isWayIn(typeIn)) typeIn = await navigator.push(RouteTable.authCameristPage, { typeIn })
  if (typeIn === AuthCameristType.PublishSeries) openSeriesEditor.begin()
}

const waysIn: readonly unknown[] = [
  AuthCameristType.FirstEnter,
  AuthCameristType.AgainAuth,
  AuthCameristType.ShowProgress,
]
const isWayIn = (type: unknown): type is AuthCameristType => waysIn.includes(type)
