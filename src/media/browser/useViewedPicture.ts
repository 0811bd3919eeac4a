import { useLayoutEffect, useState } from 'react'
import { from, type Observable } from 'rxjs'
import { ChatBlobDao } from '@/im/database/ChatBlobDao'
import { ChatMessage } from '@/models/ChatMessage'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { holdAddress, releaseAddress } from '@/platform/objectAddress'
import type { CacheFileProgress } from '@/storage/CacheFileEvent'
import { ImageCacheManager } from '@/storage/ImageCacheManager'

/** A picture of the server by its full address, one of a chat, of the library, or a file. */
export type ViewedPicture = string | ChatMessage | AlbumAsset | Blob

interface ViewedState {
  /** For `<img>`. */
  address?: string
  /** How much has arrived, from 0 to 1. */
  share?: number
  hasFailed?: boolean
}

async function readFile(picture: Exclude<ViewedPicture, string>): Promise<{ file: Blob }> {
  if (picture instanceof Blob) return { file: picture }
  if (!(picture instanceof ChatMessage)) return { file: present(await photoLibrary.file(picture)) }
  const bytes = await ChatBlobDao.loadMedia(picture.msgid ?? '', { thumbnail: false })
  return { file: new Blob([present(bytes) as Uint8Array<ArrayBuffer>]) }
}

function present<T>(found: T | undefined): T {
  if (found === undefined) throw new Error('The picture no longer exists')
  return found
}

const open = (picture: ViewedPicture): Observable<{ file: Blob } | CacheFileProgress> =>
  typeof picture === 'string' ? ImageCacheManager.instance.fileStream(picture) : from(readFile(picture))

/** Loads a picture in full size from wherever it is stored. One that was shown before is there from the first frame on. */
export function useViewedPicture(picture: ViewedPicture) {
  const [state, setState] = useState<ViewedState>({})
  const [attempt, setAttempt] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt starts over
  useLayoutEffect(() => {
    let shown: Blob | undefined
    setState({})
    const subscription = open(picture).subscribe({
      next: (event) => {
        if (!('file' in event)) return setState({ share: event.total && event.received / event.total })
        releaseAddress(shown)
        shown = event.file
        setState({ address: holdAddress(shown) })
      },
      error: () => setState({ hasFailed: true }),
    })
    return () => {
      subscription.unsubscribe()
      releaseAddress(shown)
    }
  }, [picture, attempt])

  return {
    ...state,
    /** Call it when the browser cannot show the loaded file as a picture. */
    fail: () => setState({ hasFailed: true }),
    retry() {
      if (typeof picture === 'string') ImageCacheManager.instance.discard(picture)
      setAttempt((count) => count + 1)
    },
  }
}
