import { useState } from 'react'
import { useTableList, wholeTable } from '@/chat/tableList'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { longestList, searchRecords } from '@/im/database/chatQueries'
import { CancelButton } from '@/ui/bars/CancelButton'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { InfoListTile } from '@/ui/rows/RowTile'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './ChatSearchPage.module.css'

/** Finds the chats in which a word was written. */
export function ChatSearchPage() {
  const [word, setWord] = useState('')
  // An emptied field leaves what was found.
  const search = (typed: string) => typed && setWord(typed)
  const bar = <SearchInputBar hint="搜索" autoFocus onTyped={search} trailing={<CancelButton />} />
  return (
    <PageScaffold bar={<TitleBar leading={null} middle={bar} flat />}>
      <ChatRecordResultList word={word} />
    </PageScaffold>
  )
}

function ChatRecordResultList({ word }: { word: string }) {
  const find = wholeTable(async (key) => (key ? searchRecords(String(key)) : []))
  const bloc = useTableList(find, {
    idOf: ({ contact }) => contact.username,
    failure: () => '搜索异常',
    loadKey: word,
  })
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={word}
      waitsForQuery={word === ''}
      pullDownEnabled={false}
      pullUpEnabled={false}
      emptyText="暂无搜索记录"
      buildItem={({ contact, count }) => (
        <InfoListTile
          className={styles.row}
          leading={<NetworkImageView address={contact.photo_url} imageType={QVImageType.head_circle_100} width={44} />}
          title={contact.shownName}
          subtitle={`${count > longestList ? `${longestList}+` : count}条相关聊天记录`}
          onTap={() => navigator.push(RouteTable.chatSearchRecordPage, { fromuser: contact, searchkey: word })}
        />
      )}
    />
  )
}
