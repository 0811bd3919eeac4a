import { ExclamationCircleFill, RedoOutline } from 'antd-mobile-icons'
import { useSubject } from '@/core/useSubject'
import { useThumbnail } from '@/media/useThumbnail'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import file from './FileProgressBar.module.css'
import { sentForms } from './sentForms'
import styles from './TransferStatusView.module.css'
import type { QVUploadImageTaskType, UploadImageTask } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'
import { useUpload } from './useUpload'

type WatchedQueue = Pick<
  UploadImageTaskManager,
  'notifier' | 'tasks' | 'currentTask' | 'resume' | 'removeTask' | 'takeBack'
>

interface TransferStatusViewProps {
  queue: WatchedQueue
  /** The kinds of tasks that belong to the page. */
  types: readonly QVUploadImageTaskType[]
  /** Leaves out what belongs to other orders. */
  orderId?: string
  onCancel?: () => void
}

/**
 * Strips above a page: one with the progress of its current upload or download, and one for each refused task, which waits for
 * the user's decision. Draws nothing without tasks.
 */
export function TransferStatusView({ queue, types, orderId, onCancel }: TransferStatusViewProps) {
  // Redraws at each event.
  useSubject(queue.notifier, (event) => event)
  const own = queue.tasks.filter(
    (task) => types.includes(task.taskType) && task.items.length > 0 && (orderId ?? task.subject) === task.subject,
  )
  const refused = own.filter(({ isRefused }) => isRefused)
  const others = own.filter((task) => !refused.includes(task))
  const first = others.find((task) => task === queue.currentTask) ?? others[0]
  return [...(first ? [first] : []), ...refused].map((task) => (
    <TaskStrip key={task.id} task={task} queue={queue} onCancel={onCancel} />
  ))
}

/** Tells why the server has refused an upload, and what the user can do. For the place where the sent content would appear. */
export function RefusedUpload({ taskType, subject }: { taskType: QVUploadImageTaskType; subject: string | undefined }) {
  const task = useUpload(taskType, subject)
  return (
    task?.isRefused && (
      <div className={styles.inPlace}>
        <TaskStrip task={task} queue={UploadImageTaskManager.instance} />
      </div>
    )
  )
}

function TaskStrip({ task, queue, onCancel }: { task: UploadImageTask } & Omit<TransferStatusViewProps, 'types'>) {
  const { items, counts, lastProgress, fault, nextStep } = task
  const cancel = () =>
    sentForms.giveBack(task, async () => {
      await queue.removeTask(task)
      onCancel?.()
    })
  return (
    <section className={styles.strip} aria-label="传输状态">
      <Thumbnail task={task} />
      {fault ? (
        <>
          <span className={styles.failure}>
            <ExclamationCircleFill />
            <span>{fault.reason ?? '内容发送失败'}</span>
          </span>
          {fault.canSkip && nextStep && (
            <DebouncedTapArea className={styles.action} onTap={() => queue.takeBack(nextStep.image)}>
              跳过
            </DebouncedTapArea>
          )}
          {!fault.isFinal && (
            <DebouncedTapArea className={styles.action} onTap={() => queue.resume(task)}>
              <RedoOutline /> 重试
            </DebouncedTapArea>
          )}
          <DebouncedTapArea className={styles.action} onTap={cancel}>
            {/* Where the form opens again, 取消 would sound as if its text were lost. */}
            {task.isRefused && sentForms.of(task).page ? '修改' : '取消'}
          </DebouncedTapArea>
        </>
      ) : (
        <span className={styles.text}>{`${labelOf(task)}... ${counts.doneCount}/${items.length}`}</span>
      )}
      <progress className={file.bar} max={items.length} value={counts.doneCount + (lastProgress.share ?? 0)} />
    </section>
  )
}

function labelOf({ isolateState, taskType }: UploadImageTask): string {
  if (isolateState === 'waiting') return '等待中'
  return taskType === 'downloadData' ? '下载中' : '上传中'
}

/** The current file. A photo that is being sent is drawn from its compressed copy: decoding the original again would double the work. */
function Thumbnail({ task: { items, counts, isolateState, sentCopy } }: { task: UploadImageTask }) {
  const { pickedAsset, img_url } = items[Math.min(counts.doneCount, items.length - 1)]?.image ?? {}
  const isPhotoLeaving = isolateState === 'uploading' && pickedAsset?.kind === 'image'
  const address = useThumbnail(isPhotoLeaving ? sentCopy : pickedAsset)
  return (
    <span className={styles.thumbnail}>
      {address && <img src={address} alt="" />}
      {!pickedAsset && img_url && <NetworkImageView address={img_url} imageType={QVImageType.nomal} width={22} />}
    </span>
  )
}
