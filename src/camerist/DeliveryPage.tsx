import { type ReactNode, useEffect, useRef } from 'react'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import type { QVUploadImageTaskType, UploadImageTask } from '@/media/upload/UploadImageTask'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { useIsKindSending } from '@/media/upload/useUpload'
import { TitleBar } from '@/ui/bars/TitleBar'
import { BottomButton } from '@/ui/controls/BottomButton'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { PageScaffold } from '@/ui/visual/PageScaffold'

interface DeliveryPageProps {
  title: string
  taskType: QVUploadImageTaskType
  /** The order's own upload, if there is one. */
  task?: UploadImageTask
  buttonText: string
  /** The button's text during an upload of this kind, also one for another order. The button is disabled then. */
  sendingText: string
  buttonWidth: number
  /** The button's text after a failure: it sends the same photos again. Without it, there is no button after a refusal. */
  resendText?: string
  /** Picked photos would be lost with the page, so it asks before it closes. */
  holdsPicked?: boolean
  /** During an upload, the back arrow leads to the main page: on the page below there is nothing to do then. */
  leadsToMain?: boolean
  onTap: () => void
  children: ReactNode
}

const queue = UploadImageTaskManager.instance

/** The common frame of the pages where a photographer sends the photos of an order. */
export function DeliveryPage(props: DeliveryPageProps) {
  const { title, taskType, task, holdsPicked = false, leadsToMain, onTap, children } = props
  const { buttonText, sendingText, buttonWidth, resendText } = props
  const isSending = useIsKindSending(taskType)
  const isHere = rememberPlace(usePageKey())
  const leave = useAskedBack(holdsPicked)
  const followed = useRef(task)
  useEffect(() => {
    const hasEnded = followed.current && !task && queue.notifier.value.uploadState === 'finish'
    followed.current = task
    // The upload has finished: nothing is left to do on this page.
    if (hasEnded && isHere()) navigator.popToMain()
  })
  return (
    <PageScaffold
      bar={<TitleBar title={title} onBack={task && leadsToMain ? () => navigator.popToMain() : leave} />}
      bottom={
        task?.fault && !task.fault.isFinal && resendText ? (
          // `TransferStatusView` has buttons, too, also for photos that would be refused again.
          <BottomButton width={buttonWidth} height={26} size={13} onTap={() => queue.resume(task)}>
            {resendText}
          </BottomButton>
        ) : (
          !task?.isRefused && (
            <BottomButton width={buttonWidth} height={26} size={13} enabled={!isSending} onTap={onTap}>
              {isSending ? sendingText : buttonText}
            </BottomButton>
          )
        )
      }
      scrolls
    >
      {(task || isSending) && <TransferStatusView queue={queue} types={[taskType]} />}
      {children}
    </PageScaffold>
  )
}
