/*
 * Lists the albums with cover, name and count, and hands the tapped one to the caller. Each cover
 * reads its own picture from the library, apart from the pictures the store has loaded.
 */
import { useEffect, useState } from 'react'
import type { MediaLimits } from '@/platform/media/describeMedia'
import { type Album, type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import styles from './AlbumList.module.css'
import { PickerTexts } from './PickerOptions'
import { PickerThumbnail } from './PickerThumbnail'

interface AlbumListProps {
  albums: readonly Album[]
  limits: MediaLimits
  onChoose: (album: Album) => void
}

/** In px of the design. */
export const heightOfList = (albums: readonly Album[]) => 65 * albums.length + 10

export function AlbumList({ albums, limits, onChoose }: AlbumListProps) {
  return (
    <ul className={styles.albums}>
      {albums.map((album) => (
        <li key={album.name}>
          <button type="button" onClick={() => onChoose(album)}>
            <Cover album={album} limits={limits} />
            {`${PickerTexts.albumDisplayName(album.name)} (${album.count})`}
          </button>
        </li>
      ))}
    </ul>
  )
}

function Cover({ album, limits }: { album: Album; limits: MediaLimits }) {
  const [newest, setNewest] = useState<AlbumAsset>()
  // Reads one asset, the newest that fits the limits. An empty album or a failed read leaves the
  // cover blank. The effect depends on the identity of `limits`, so callers must pass a lasting
  // object, as the store's is: a new one on each render would read the covers again each time.
  useEffect(() => {
    photoLibrary.assets(album.name, { ...limits, limit: 1 }).then(
      ([asset]) => setNewest(asset),
      () => {},
    )
  }, [album, limits])
  return <span className={styles.cover}>{newest && <PickerThumbnail asset={newest} />}</span>
}
