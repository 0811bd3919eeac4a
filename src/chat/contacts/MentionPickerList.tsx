/*
 * Keeps the chosen users in state next to a paged list of followed users, and gives the choice
 * back only when it is saved. What is typed becomes the `loadKey` of the list, whose users are
 * filtered by `isNamed`. A tap on a row goes through `add`, and the header shows the chosen users
 * with a way to remove each.
 */
import { useState } from 'react'
import { most } from '@/agreed/limits'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import type { StaffCandidate } from '@/models/StaffCandidate'
import { showToast } from '@/platform/showToast'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { FriendPickHeading, FriendPickRow } from './FriendPickRow'
import styles from './MentionPickerList.module.css'
import { StaffApi } from './StaffApi'

interface MentionPickerProps {
  /** The users who were chosen before. */
  list?: readonly StaffCandidate[]
}

/**
 * Merges this route's arguments into the navigator's own interface, so the path and its arguments
 * are typed together.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/customerFriendPage': MentionPickerProps
  }
}

/**
 * Ignores case on both sides: "LI" finds the nickname "Lily" as well as the username "ali7". An
 * empty word matches everyone, since each string includes it.
 */
const isNamed = ({ username = '', nickname = '' }: StaffCandidate, word: unknown) =>
  [username, nickname].some((name) => name.toLowerCase().includes(String(word).toLowerCase()))

/** Lets the user choose whom to mention, among the followed users. Closes with the list of all who are chosen. */
export function MentionPickerList({ list = [] }: MentionPickerProps) {
  // `list` is only the starting value. It stays unchanged beside the state, and `save` needs it to
  // know whether there were earlier mentions.
  const [chosen, setChosen] = useState(list)
  const [word, setWord] = useState('')
  // The query in `StaffApi` does not contain the typed word, so the matching has to happen here,
  // through `keep`.
  const bloc = useOwned(
    () => new PagedListBloc(new StaffApi(), '/usr/my_focus/', { idOf: ({ username }) => username, keep: isNamed }),
  )
  // Compares usernames, not objects: earlier choices come from the caller and are not the objects
  // that the list loads.
  const isChosen = ({ username }: StaffCandidate) => chosen.some((other) => other.username === username)
  const add = (person: StaffCandidate) => {
    // Comes before the limit, so that a tap on a chosen user shows no toast even when the choice
    // is full.
    if (isChosen(person)) return
    // With a limit of 3, a third user is added while two are chosen, and a fourth gets the toast.
    if (chosen.length >= most.mentions) return showToast(`最多可以@${most.mentions}位好友`)
    // Anything but '1' refuses, a missing value included. Users chosen before are not checked
    // again.
    if (person.can_at === '1') setChosen([...chosen, person])
    else showToast('对方已开启@权限')
  }
  const save = () => {
    // An empty choice counts only if it removes earlier mentions.
    if (chosen.length + list.length > 0) navigator.pop([...chosen])
    else showToast('请选择要@的好友')
  }
  const saveButton = (
    <StyledButton width={62} height={26} size={12} onTap={save}>
      保存
    </StyledButton>
  )
  return (
    <PageScaffold bar={<TitleBar title="@好友" actions={saveButton} />}>
      <RefreshListPage
        bloc={bloc}
        loadKey={word}
        header={
          <>
            <SearchInputBar className={styles.search} hint="搜索用户" onTyped={setWord} />
            <FriendPickHeading small>{chosen.length > 0 ? '已选' : '未添加（请选择需要@的用户）'}</FriendPickHeading>
            {chosen.map((person) => (
              <FriendPickRow
                key={person.username}
                nickname={person.nickname}
                onRemove={() => setChosen(chosen.filter((other) => other !== person))}
              />
            ))}
            <FriendPickHeading>关注的用户</FriendPickHeading>
          </>
        }
        buildItem={(person) => (
          <FriendPickRow
            nickname={person.nickname}
            photo={person.photo}
            isChosen={isChosen(person)}
            onAdd={() => add(person)}
          />
        )}
      />
    </PageScaffold>
  )
}
