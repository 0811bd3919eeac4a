import { type ReactNode, useState } from 'react'
import { useTableList } from '@/chat/tableList'
import { useSubject } from '@/core/useSubject'
import { unreadCounts } from '@/im/unreadCounts'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './CountTabs.module.css'

/** One of the lists. Its entries are told apart by their msgid. */
export interface CountedList<Notice extends { msgid?: string } = { msgid?: string }> {
  title: string
  /** The kinds that its unread count adds up: see `unreadCounts`. */
  kinds: string[]
  emptyText: string
  /** Reads a page of its table, after the given notice. */
  readPage(after?: Notice): Promise<Notice[]>
  buildItem(notice: Notice): ReactNode
}

interface CountTabsProps {
  lists: CountedList[]
  isShown: boolean
}

/**
 * Three lists with tabs, each with its unread count. Only a tap changes the list: a swipe changes the main tabs of the message
 * centre.
 */
export function CountTabs({ lists, isShown }: CountTabsProps) {
  const [chosen, choose] = useState(0)
  const [visited, setVisited] = useState<readonly number[]>([0])
  return (
    <div className={styles.page}>
      <div role="tablist" className={styles.tabs}>
        {lists.map(({ title, kinds }, place) => (
          <button
            key={title}
            type="button"
            role="tab"
            aria-selected={place === chosen}
            onClick={() => {
              choose(place)
              setVisited((before) => (before.includes(place) ? before : [...before, place]))
            }}
          >
            <Count kinds={kinds} />
            {title}
          </button>
        ))}
      </div>
      <div className={styles.lists}>
        {lists.map((list, place) => (
          <div key={list.title} className={styles.list} inert={place !== chosen}>
            {visited.includes(place) && <NoticeList {...list} isShown={isShown && place === chosen} />}
          </div>
        ))}
      </div>
    </div>
  )
}

function Count({ kinds }: Pick<CountedList, 'kinds'>) {
  const count = useSubject(unreadCounts, (counts) => counts?.of(...kinds) ?? 0)
  return <span className={styles.count}>{count}</span>
}

function NoticeList({ readPage, buildItem, emptyText, isShown }: CountedList & { isShown: boolean }) {
  const bloc = useTableList(readPage, { idOf: ({ msgid }) => msgid, isShown })
  return <RefreshListPage bloc={bloc} emptyText={emptyText} buildItem={buildItem} />
}
