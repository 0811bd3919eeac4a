import { type ReactNode, useEffect, useRef } from 'react'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { useSubject } from '@/core/useSubject'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import type { QVUploadImageTaskType, UploadImageTask } from '@/media/upload/UploadImageTask'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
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
  buttonWidth: number
  /** The texts of a button that leads to the next page. Without them, the button sends the photos. */
  next?: { text: string; sendingText: string }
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
  const { title, taskType, task, buttonWidth, next, holdsPicked = false, leadsToMain, onTap, children } = props
  const { text, sendingText } = next ?? { text: '确认发送', sendingText: '正在上传中' }
  // The queue takes one upload of each kind, so that of another order disables the button, too.
  const isSending = useSubject(queue.notifier, () => queue.isSending(taskType))
  // The button also tries a failed upload again, unless it leads to the next page, or the server would refuse the same photos again.
  const failed = task?.fault && !task.fault.isFinal && !next ? task : undefined
  const isBusy = isSending && !failed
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
        // No button after any other refusal: `TransferStatusView` tells what can be done.
        (failed || !task?.isRefused) && (
          <BottomButton
            width={buttonWidth}
            height={26}
            size={13}
            enabled={!isBusy}
            onTap={failed ? () => queue.resume(failed) : onTap}
          >
            {isBusy ? sendingText : text}
          </BottomButton>
        )
      }
      scrolls
    >
      {(task || isSending) && <TransferStatusView queue={queue} types={[taskType]} />}
      {children}
    </PageScaffold>
  )
}
