import { ExclamationCircleFill, RedoOutline } from 'antd-mobile-icons'
import { useSubject } from '@/core/useSubject'
import { useThumbnail } from '@/media/useThumbnail'
import type { UploadedImage } from '@/models/UploadedImage'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './TransferStatusView.module.css'
import {
  QVUploadImageTaskType,
  QVUploadImageTaskIsolateState as RunState,
  type UploadImageTask,
} from './UploadImageTask'
import type { UploadImageTaskManager } from './UploadImageTaskManager'

type WatchedQueue = Pick<UploadImageTaskManager, 'notifier' | 'tasks' | 'currentTask' | 'resume' | 'removeTask'>

interface TransferStatusViewProps {
  queue: WatchedQueue
  /** The kinds of tasks that belong to the page. */
  types: readonly QVUploadImageTaskType[]
  onCancel?: () => void
}

/** The strip above a page that tells how its task is getting on. Without such a task there is none. */
export function TransferStatusView({ queue, types, onCancel }: TransferStatusViewProps) {
  // Draws anew with each event.
  useSubject(queue.notifier, (event) => event)
  const task = [queue.currentTask, ...queue.tasks].find((one) => one && types.includes(one.taskType))
  if (!task) return null
  const { items, counts, lastProgress } = task
  const cancel = async () => {
    await queue.removeTask(task.taskType)
    onCancel?.()
  }
  return (
    <section className={styles.strip} aria-label="传输状态">
      <Thumbnail key={task.id} image={items[Math.min(counts.doneCount, items.length - 1)]?.image} />
      {task.isolateState === RunState.error ? (
        <Failure onRetry={() => queue.resume(task.taskType)} onCancel={cancel} />
      ) : (
        <span className={styles.text}>{`${labelOf(task)}... ${counts.doneCount}/${items.length}`}</span>
      )}
      <progress className={styles.bar} max={items.length} value={counts.doneCount + (lastProgress.share ?? 0)} />
    </section>
  )
}

function labelOf({ isolateState, taskType }: UploadImageTask): string {
  if (isolateState === RunState.waiting) return '等待中'
  return taskType === QVUploadImageTaskType.downloadData ? '下载中' : '上传中'
}

function Thumbnail({ image }: { image: UploadedImage | undefined }) {
  const address = useThumbnail(image?.pickedAsset)
  return (
    <span className={styles.thumbnail}>
      {address && <img src={address} alt="" />}
      {!image?.pickedAsset && image?.img_url && (
        <NetworkImageView address={image.img_url} imageType={QVImageType.nomal} width={22} />
      )}
    </span>
  )
}

function Failure({ onRetry, onCancel }: { onRetry: () => void; onCancel: () => void }) {
  return (
    <>
      <span className={styles.failure}>
        <ExclamationCircleFill /> 内容发送失败
      </span>
      <DebouncedTapArea className={styles.action} onTap={onRetry}>
        <RedoOutline /> 重试
      </DebouncedTapArea>
      <DebouncedTapArea className={`${styles.action} ${styles.cancel}`} onTap={onCancel}>
        取消
      </DebouncedTapArea>
    </>
  )
}
