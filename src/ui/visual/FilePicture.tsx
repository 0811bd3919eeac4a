import { useLayoutEffect, useState } from 'react'
import { holdAddress, releaseAddress } from '@/platform/objectAddress'

interface FilePictureProps {
  file: Blob
  alt: string
  className?: string
}

/** A picture that the app has made, in its own size. */
export function FilePicture({ file, alt, className }: FilePictureProps) {
  const [address, setAddress] = useState<string>()
  useLayoutEffect(() => {
    setAddress(holdAddress(file))
    return () => releaseAddress(file)
  }, [file])
  return <img src={address} alt={alt} className={className} />
}
