import { DraftStore } from '@/storage/DraftStore'
import { UploadTaskStore } from './UploadTaskStore'

/** Ids of the library's photos that have to stay: drafts and uploads of any account hold them. */
export const heldPhotos = async () => [...DraftStore.neededAssets(), ...(await UploadTaskStore.neededAssets())]
