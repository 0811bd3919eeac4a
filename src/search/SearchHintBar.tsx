import { useEffect, useRef, useState } from 'react'
import type { RecordBloc } from '@/core/bloc/RecordBloc'
import { isLoading } from '@/core/bloc/states'
import { useRecord } from '@/core/bloc/useBloc'
import { ApiClient } from '@/net/ApiClient'
import { AppImages } from '@/ui/AppImages'
import { useIsSeen } from '@/ui/visual/Carousel'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './SearchHintBar.module.css'

/** Suggested search words for the home page. */
export async function fetchHintWords(): Promise<string[] | undefined> {
  const { data } = await ApiClient.get('/search/search_banner/')
  return Array.isArray(data) && data.length > 0 ? data.map(String) : undefined
}

/** Used if the server does not answer. */
const ownWords = ['文艺写真']
/** Milliseconds until `ownWords` are shown. Without a word the field does nothing, which would last long on a slow network. */
const patience = 1000

const rollTime = 4000

interface SearchHintBarProps {
  bloc: RecordBloc<string[]>
  /** Called with the word that is shown. */
  onTap: (word: string) => void
}

/** The search field of the home tab: a button that suggests one word after the other. */
export function SearchHintBar({ bloc, onTap }: SearchHintBarProps) {
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), patience)
    return () => clearTimeout(timer)
  }, [])
  const hintWords = useRecord(bloc) ?? (isLoading(bloc.state) && !isLate ? [] : ownWords)
  const [turn, setTurn] = useState(0)
  const words = useRef<HTMLSpanElement>(null)
  const rolls = useIsSeen(words) && hintWords.length > 1
  useEffect(() => {
    if (!rolls) return
    const timer = setInterval(() => setTurn((last) => last + 1), rollTime)
    return () => clearInterval(timer)
  }, [rolls])

  const wordAt = (place: number) => hintWords[place % hintWords.length]
  const word = wordAt(turn)
  return (
    <DebouncedTapArea className={styles.bar} aria-label="搜索" onTap={() => word && onTap(word)}>
      <span ref={words} className={styles.words}>
        {turn > 0 && (
          <span key={turn - 1} className={styles.going}>
            搜索「{wordAt(turn - 1)}」试试
          </span>
        )}
        {word && (
          <span key={turn} className={turn > 0 ? styles.coming : undefined}>
            搜索「{word}」试试
          </span>
        )}
      </span>
      <img src={AppImages.search} alt="" />
    </DebouncedTapArea>
  )
}
