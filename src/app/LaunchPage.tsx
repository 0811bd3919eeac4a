import { useEffect, useState } from 'react'
import styles from './LaunchPage.module.css'
import { prepareLater, runLaunchSequence } from './runLaunchSequence'
import { loadStartPoster } from './startPosters'

let poster: Promise<Blob | undefined> = Promise.resolve(undefined)

/** Starts loading. Call it once, before the first drawing, so that the first page opens sooner. */
export function launch() {
  poster = loadStartPoster()
  runLaunchSequence(poster).then(() => prepareLater(poster))
}

/** The first page: shows a poster while the app gets ready. */
export function LaunchPage() {
  const [shown, setShown] = useState<string>()
  useEffect(() => {
    let address: string | undefined
    poster.then((file) => {
      address = file && URL.createObjectURL(file)
      setShown(address)
    })
    return () => {
      if (address) URL.revokeObjectURL(address)
    }
  }, [])
  return <StartPosterView address={shown} />
}

function StartPosterView({ address }: { address: string | undefined }) {
  return address ? <img className={styles.poster} src={address} alt="" /> : null
}
