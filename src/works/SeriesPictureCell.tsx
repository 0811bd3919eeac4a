import { useEffect, useState } from 'react'
import { useThumbnail } from '@/media/useThumbnail'
import type { UploadedImage } from '@/models/UploadedImage'
import { holdAddress, releaseAddress } from '@/platform/objectAddress'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './SeriesPictureCell.module.css'

/** Sizes that are requested from the server, large enough for high-resolution screens. Both fill their container. */
const sizes = {
  cover: { imageType: QVImageType.full, width: 750, height: 1060 },
  section: { imageType: QVImageType.nomal_rectangle, width: 686, height: 452 },
}

interface SeriesPictureCellProps {
  picture: UploadedImage
  of: keyof typeof sizes
}

/** A picture of a series: from the server, or, in the series editor, still on this phone. */
export function SeriesPictureCell({ picture, of }: SeriesPictureCellProps) {
  if (picture.img_url) return <NetworkImageView address={picture.img_url} {...sizes[of]} />
  return <PhonePicture picture={picture} />
}

function PhonePicture({ picture: { localFile, pickedAsset } }: { picture: UploadedImage }) {
  const thumbnail = useThumbnail(pickedAsset)
  const file = useFileAddress(localFile)
  const address = file ?? thumbnail
  return address ? <img src={address} alt="" className={styles.picture} /> : null
}

function useFileAddress(file: File | undefined): string | undefined {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    if (!file) return
    setAddress(holdAddress(file))
    return () => releaseAddress(file)
  }, [file])
  return file && address
}
