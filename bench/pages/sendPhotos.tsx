import { createRoot } from 'react-dom/client'
import { filter, firstValueFrom, map, skip } from 'rxjs'
import { ImageUploadService } from '@/media/upload/ImageUploadService'
import { planSteps, type UploadRequest } from '@/media/upload/planSteps'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import type { FileStep, QVUploadImageTaskType } from '@/media/upload/UploadImageTask'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { UserProfile } from '@/models/UserProfile'
import { compressImage } from '@/platform/media/imageCodec'
import { importFiles } from '@/platform/media/importFiles'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { ProfileDraft } from '@/user/profile/ProfileDraft'
import { saveProfile } from '@/user/profile/saveProfile'

let assets: AlbumAsset[] = []

/** Puts a file chooser on the page. */
export function openChooser() {
  document.body.append(Object.assign(document.createElement('input'), { type: 'file', multiple: true, id: 'photos' }))
}

/** Copies what was chosen into the library. */
export async function takeIn(): Promise<number> {
  const { files } = document.getElementById('photos') as HTMLInputElement
  assets = (await importFiles([...(files ?? [])])).assets
  return assets.length
}

interface Part {
  /** The order that gets them. */
  order: string
  from: number
  to: number
}

const requestOf = ({ order, from, to }: Part): UploadRequest<'uploadTruing'> => ({
  taskType: 'uploadTruing',
  sourceItems: assets.slice(from, to),
  finishParams: order,
})

/** Shows the strip with the progress of an upload, as users see it during a delivery. */
export function showStrip() {
  const place = document.createElement('div')
  place.style.cssText = 'position: fixed; inset: 0 0 auto; z-index: 9999'
  document.body.append(place)
  createRoot(place).render(<TransferStatusView queue={UploadImageTaskManager.instance} types={['uploadTruing']} />)
}

/** Milliseconds until the queue has sent these photos, with their originals. */
export const sendByQueue = (part: Part) => sendTask(requestOf(part))

/** Applies with all photos to become a photographer. */
export const sendApplication = () =>
  sendTask({ taskType: 'uploadIDCard', sourceItems: assets, finishParams: { real_name: '于小鱼', homepage: '' } })

/** Makes the first photo the avatar of the account. */
export const sendFace = () => saveProfile(ProfileDraft.of({ photo: assets[0] }), UserProfile.of({}), false)

async function sendTask<Type extends QVUploadImageTaskType>(request: UploadRequest<Type>): Promise<number> {
  const queue = UploadImageTaskManager.instance
  const ended = firstValueFrom(
    queue.notifier.pipe(
      // The first value is the state before this task.
      skip(1),
      filter(({ uploadState }) => uploadState === 'finish' || uploadState === 'error'),
      map(({ uploadState, message }) => uploadState === 'error' && (message ?? 'No line')),
    ),
  )
  const start = performance.now()
  await queue.addTask(request)
  const fault = await ended
  if (fault) throw new Error(fault)
  return performance.now() - start
}

/** Sends the same photos in a bare loop, without the queue. */
export async function sendInLoop(part: Part): Promise<number> {
  const start = performance.now()
  for (const { plan } of planSteps(requestOf(part)).filter((step) => step.isFile)) {
    const { asset } = plan as FileStep
    const file = (await photoLibrary.file(asset)) as Blob
    const { signal } = new AbortController()
    await ImageUploadService.sendFile(plan as FileStep, file, await compressImage(file), { signal, task: 'loop' })
  }
  return performance.now() - start
}
