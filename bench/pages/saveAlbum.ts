/*
 * Has the upload queue run one download task for a range of large photos, and waits until the
 * queue reports its end. A task that ends in an error becomes an exception with the queue's
 * message.
 */
import { filter, firstValueFrom, skip } from 'rxjs'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'

/** Ends when the phone has got its archive. */
export async function saveAlbum({ from, to }: { from: number; to: number }) {
  const queue = UploadImageTaskManager.instance
  // Subscribed before the task is added, so that even a quick end is heard.
  const ended = firstValueFrom(
    queue.notifier.pipe(
      skip(1),
      filter(({ uploadState }) => uploadState === 'finish' || uploadState === 'error'),
    ),
  )
  // `to` is excluded: from 3 to 6 gives photos 3, 4 and 5.
  const sourceItems = Array.from({ length: to - from }, (_, index) => `files/large/${from + index}.jpg`)
  await queue.addTask({ taskType: 'downloadData', sourceItems, finishParams: { order_id: 'o1', archive: '相册' } })
  const { uploadState, message } = await ended
  if (uploadState === 'error') throw new Error(message ?? 'No line')
}
