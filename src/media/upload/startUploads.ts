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

/** Set while there are uploads that would be lost with the page. */
const unkeptKey = 'UNKEPT_UPLOADS'

/** Call it after a login, and when a session has expired: each account sees and sends its own tasks. */
export async function goOnWithUploads() {
  await Promise.all(queues.map((queue) => queue.goOn()))
}

/** At logout: cancels the account's uploads, and deletes its copies of the phone's photos. */
export async function dropUploads(account: string) {
  await Promise.all(queues.map((queue) => queue.clear(account)))
  await photoLibrary.withholdCopies(account)
  await photoLibrary.dropWithheld(await heldPhotos())
}

/** Resumes unfinished uploads, now and whenever the network, the app or the database is back. Called once, after the launch. */
export async function startUploads() {
  merge(...queues.map((queue) => queue.notifier)).subscribe(onUploadProgress)
  merge(
    ConnectivityMonitor.changes.pipe(filter((connection) => connection !== 'none')),
    appLifecycle.pipe(filter((state) => state === 'resumed')),
    databaseState,
  ).subscribe(goOnWithUploads)
  window.addEventListener('beforeunload', askBeforeLoss)
  // A phone may kill a page in the background without `beforeunload`: then the user is told at the next start.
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

/** Whether a reload would lose uploads: without files of its own, the browser keeps the database in memory. */
const endsWithPage = () => databaseState.value === 'memory' && queues.some((queue) => queue.tasks.length > 0)

function askBeforeLoss(event: BeforeUnloadEvent) {
  if (endsWithPage()) event.preventDefault()
}
