import { type ReactNode, useEffect, useRef } from 'react'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import type { UploadImageTask } from '@/media/upload/UploadImageTask'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { TitleBar } from '@/ui/bars/TitleBar'
import { BottomButton } from '@/ui/controls/BottomButton'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { PageScaffold } from '@/ui/visual/PageScaffold'

interface DeliveryPageProps {
  title: string
  /** The upload that is under way. */
  task?: UploadImageTask
  buttonText: string
  onTap: () => void
  children: ReactNode
}

const queue = UploadImageTaskManager.instance

/** The frame of the pages from which a photographer sends the photos of an order. */
export function DeliveryPage({ title, task, buttonText, onTap, children }: DeliveryPageProps) {
  const isHere = rememberPlace(usePageKey())
  const followed = useRef(task)
  useEffect(() => {
    const hasEnded = followed.current && !task && queue.notifier.value.uploadState === 'finish'
    followed.current = task
    // There is nothing left to do here.
    if (hasEnded && isHere()) navigator.popToMain()
  })
  return (
    <PageScaffold
      bar={<TitleBar title={title} />}
      bottom={
        // What can be done about a refusal stands in its strip.
        !task?.isRefused && (
          <BottomButton enabled={!task} onTap={onTap}>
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
