import { distinctUntilChanged, filter, map, merge } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { appLifecycle } from '@/platform/appWindow'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { databaseState } from '@/platform/database'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { heldPhotos } from './heldPhotos'
import { onUploadProgress } from './onUploadProgress'
import { UploadImageTaskManager, UploadQueue } from './UploadImageTaskManager'

const queues = [UploadImageTaskManager.instance, UploadQueue]

/** Set while something is on its way that would end with the page. */
const unkeptKey = 'UNKEPT_UPLOADS'

/** After a login, and when a session has ended by itself: each account sees and sends its own tasks. */
export async function goOnWithUploads() {
  await Promise.all(queues.map((queue) => queue.goOn()))
}

/** For a person who signs out: what he has not sent yet is not to go any more, and his copies of photos go with it. */
export async function dropUploads(account: string) {
  await Promise.all(queues.map((queue) => queue.clear(account)))
  await photoLibrary.withholdCopies(account)
  await photoLibrary.dropWithheld(await heldPhotos())
}

/** Goes on where the last start ended, and again whenever network, app or database come back. Called once, after the launch. */
export async function startUploads() {
  merge(...queues.map((queue) => queue.notifier)).subscribe(onUploadProgress)
  merge(
    ConnectivityMonitor.changes.pipe(filter((connection) => connection !== 'none')),
    appLifecycle.pipe(filter((state) => state === 'resumed')),
    databaseState,
  ).subscribe(goOnWithUploads)
  window.addEventListener('beforeunload', askBeforeLoss)
  // The system ends a page in the background without asking.
  if (PreferencesStore.getString(unkeptKey)) ConfirmDialog.show('上次没有发完的照片未能保留，请重新发布。')
  merge(...queues.map((queue) => queue.notifier), databaseState)
    .pipe(map(endsWithPage), distinctUntilChanged())
    .subscribe((isAtRisk) => PreferencesStore.putString(unkeptKey, isAtRisk ? '1' : undefined))
  try {
    await photoLibrary.dropOldest(await heldPhotos())
  } catch (error) {
    AppLogger.warning(error, 'photo library')
  }
}

/** As tasks in memory do. */
const endsWithPage = () => databaseState.value === 'memory' && queues.some((queue) => queue.tasks.length > 0)

function askBeforeLoss(event: BeforeUnloadEvent) {
  if (endsWithPage()) event.preventDefault()
}
