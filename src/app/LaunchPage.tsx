import { useEffect, useState } from 'react'
import styles from './LaunchPage.module.css'
import { prepareLater, runLaunchSequence } from './runLaunchSequence'
import { loadStartPoster } from './startPosters'

/** The first page: shows a poster while the app gets ready. */
export function LaunchPage() {
  const [poster, setPoster] = useState<string>()
  useEffect(() => {
    const loading = loadStartPoster()
    let address: string | undefined
    loading.then((file) => {
      address = file && URL.createObjectURL(file)
      setPoster(address)
    })
    runLaunchSequence(loading).then(() => prepareLater(loading))
    return () => {
      if (address) URL.revokeObjectURL(address)
    }
  }, [])
  return <StartPosterView address={poster} />
}

function StartPosterView({ address }: { address: string | undefined }) {
  return address ? <img className={styles.poster} src={address} alt="" /> : null
}
