import { DraftStore } from '@/storage/DraftStore'
import { UploadTaskStore } from './UploadTaskStore'

/** Ids of photos that must stay in the library: a draft or an upload of some account needs them. */
export const heldPhotos = async () => [...DraftStore.neededAssets(), ...(await UploadTaskStore.neededAssets())]
