import { type ReactNode, useEffect, useRef } from 'react'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import type { UploadImageTask } from '@/media/upload/UploadImageTask'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { TitleBar } from '@/ui/bars/TitleBar'
import { BottomButton } from '@/ui/controls/BottomButton'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { PageScaffold } from '@/ui/visual/PageScaffold'

interface DeliveryPageProps {
  title: string
  /** The upload that is under way. */
  task?: UploadImageTask
  buttonText: string
  buttonWidth: number
  /** The button's text after a refusal: it sends the same photos again. Without it, there is no button then. */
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
  const { title, task, buttonText, buttonWidth, resendText, holdsPicked = false, leadsToMain, onTap, children } = props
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
        task?.isRefused ? (
          // `TransferStatusView` has buttons, too, also for photos that would be refused again.
          resendText &&
          !task.fault?.isFinal && (
            <BottomButton width={buttonWidth} height={26} size={13} onTap={() => queue.resume(task)}>
              {resendText}
            </BottomButton>
          )
        ) : (
          <BottomButton width={buttonWidth} height={26} size={13} enabled={!task} onTap={onTap}>
            {buttonText}
          </BottomButton>
        )
      }
      scrolls
    >
      {task && <TransferStatusView queue={queue} types={[task.taskType]} />}
      {children}
    </PageScaffold>
  )
}
