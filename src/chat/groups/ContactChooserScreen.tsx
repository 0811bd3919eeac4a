/*
 * Lets the user tick contacts and then creates a group with them, adds them to one or removes them
 * from it; `addFlag` and `groupUser` decide which. The typed word is the load key of the list, so
 * every new word asks `find` for other rows. The choice is kept apart from the rows and therefore
 * survives a search. Confirming sends the whole choice as one change, and the page closes once
 * that has succeeded.
 */
import { SearchOutline } from 'antd-mobile-icons'
import { useEffect, useRef, useState } from 'react'
import { friendsFailed, useFriends } from '@/chat/contacts/useFriends'
import { sendCommand } from '@/chat/sendCommand'
import { useTableList, wholeTable } from '@/chat/tableList'
import { navigator } from '@/core/navigator'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { type ChangedGroup, changeGroupMembers } from '@/im/friendCommands'
import { useTableValue } from '@/im/useTableValue'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { RoundCheckBox } from '@/ui/controls/RoundCheckBox'
import { StyledButton } from '@/ui/controls/StyledButton'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './ContactChooserScreen.module.css'

interface ContactChooserProps {
  /** True: people are added to the group. False: members are removed. Left out: a new group is created. */
  addFlag?: boolean
  groupUser?: ChatConversation
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/chatGroupChatSelectionPage': ContactChooserProps
  }
}

/**
 * A new group has no members to look up, hence the empty list. The entry of the group itself is
 * left out, because `find` relies on the owner coming first.
 */
const membersOf = async (group?: ChatConversation) =>
  group ? ChatContactDao.listGroupMembers(group.username ?? '', { includeGroup: false }) : []

/** Lets the user choose people for a group. Closes with the id of a new one. */
export function ContactChooserScreen({ addFlag, groupUser }: ContactChooserProps) {
  const [word, setWord] = useState('')
  // Holds whole contacts in the order of the taps. The row of faces needs their pictures even when
  // a search hides their rows, and the command keeps the order.
  const [chosen, setChosen] = useState<readonly ChatConversation[]>([])
  // Until the table has been read there is no value, and no row is marked as a member.
  const members = useTableValue(() => membersOf(groupUser)) ?? []

  const friends = useFriends()
  // Has three sources: the group's members for a removal, a search by nickname once a word is
  // typed, and otherwise the friends. The search also finds stored contacts who are not friends.
  const find = async (key: string) => {
    // Compared with `false` on purpose: an omitted flag means a new group, which offers the same
    // people as adding does.
    if (addFlag !== false) return key ? ChatContactDao.searchByNickname(key) : friends.read()
    // The owner cannot be removed.
    const [, ...others] = await membersOf(groupUser)
    return others.filter((member) => member.isCalled(key))
  }
  const bloc = useTableList(
    wholeTable((key) => find(String(key))),
    { idOf: ({ username }) => username, failure: () => friendsFailed, loadKey: word },
  )

  const confirm = () =>
    sendCommand({
      send: () => changeGroup(chosen, addFlag, groupUser),
      // Only a new group hands back its id. After a change to an existing one the page closes
      // without a result.
      goOn: ({ gid }) => navigator.pop(groupUser ? undefined : gid),
    })
  // Enough for a search or a removal, which read stored contacts. The plain list of friends goes
  // through `friends.open` instead, which is given this function.
  const load = () => bloc.load(word)
  // The button stays disabled while nobody is chosen, so a tap cannot send an empty change.
  const actions = (
    <StyledButton
      width={60}
      height={30}
      size={15}
      enabled={chosen.length > 0}
      secondColor={colors.line}
      onTap={confirm}
      className={styles.confirm}
    >
      确定
    </StyledButton>
  )
  // Uses `equals`, since a contact that was read again can be a different object for the same
  // person.
  const isIn = (people: readonly ChatConversation[], contact: ChatConversation) =>
    people.some((other) => other.equals(contact))
  return (
    <PageScaffold bar={<TitleBar title="选择联系人" actions={actions} flat />}>
      <div className={styles.header}>
        <ChosenFaces chosen={chosen} />
        <SearchInputBar bare className={styles.search} hint="搜索" onTyped={setWord} />
      </div>
      <RefreshListPage
        bloc={bloc}
        loadKey={word}
        loadData={() => (word || addFlag === false ? load() : friends.open(load))}
        pullDownEnabled={false}
        pullUpEnabled={false}
        emptyText="暂无好友"
        buildItem={(contact) => (
          <ContactRow
            contact={contact}
            isChosen={isIn(chosen, contact)}
            isMember={addFlag === true && isIn(members, contact)}
            onChanged={(isWanted) =>
              setChosen(isWanted ? [...chosen, contact] : chosen.filter((other) => !other.equals(contact)))
            }
          />
        )}
      />
    </PageScaffold>
  )
}

/**
 * Turns the choice into one command. Removing 209 from g1 sends 209 with `del` and the group id
 * g1. When 201 creates a group with 210 and 209, the list is 201, 210, 209 and there is no group
 * id.
 */
function changeGroup(
  chosen: readonly ChatConversation[],
  addFlag: boolean | undefined,
  group: ChatConversation | undefined,
): Promise<ChangedGroup> {
  const op = addFlag === false ? 'del' : 'add'
  // Fresh objects carry just the user name and the operation, and leave out the nickname, picture
  // and relation of the chosen contact.
  const people = chosen.map(({ username }) => ChatConversation.of({ username, op }))
  if (group) return changeGroupMembers(people, { groupId: group.username })
  // The first one owns the group.
  const me = ChatConversation.of({ username: AppGlobals.currentUser?.username })
  return changeGroupMembers([me, ...people])
}

function ChosenFaces({ chosen }: { chosen: readonly ChatConversation[] }) {
  const ref = useRef<HTMLDivElement>(null)
  // Scroll to the face that was added last.
  // biome-ignore lint/correctness/useExhaustiveDependencies: it follows the number of faces
  useEffect(() => {
    // There is no element to scroll while nobody is chosen, because the search icon is drawn in
    // its place.
    ref.current?.scrollTo({ left: ref.current.scrollWidth, behavior: 'smooth' })
  }, [chosen.length])
  // This return has to stay below the hooks: React needs the same hooks to run at every drawing.
  if (chosen.length === 0) return <SearchOutline className={styles.icon} />
  return (
    <div ref={ref} className={styles.faces}>
      {chosen.map(({ username, photo_url, shownName }) => (
        <NetworkImageView
          key={username}
          address={photo_url}
          imageType={QVImageType.head_rectangle}
          width={36}
          alt={shownName}
        />
      ))}
    </div>
  )
}

interface ContactRowProps {
  contact: ChatConversation
  isChosen: boolean
  /** The contact is in the group already. */
  isMember: boolean
  /**
   * Receives the state that is wanted, from which the page either appends the contact or filters
   * it out.
   */
  onChanged: (isWanted: boolean) => void
}

/**
 * A member is shown ticked but gets no handler, so the tick cannot be changed. `data-member` is
 * `undefined` for others, which makes React omit the attribute, so a style can select on its mere
 * presence.
 */
const ContactRow = ({ contact, isChosen, isMember, onChanged }: ContactRowProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the check box is its control
  <label className={styles.row} data-member={isMember || undefined}>
    <RoundCheckBox value={isChosen || isMember} onChanged={isMember ? undefined : onChanged} />
    <NetworkImageView address={contact.photo_url} imageType={QVImageType.head_rectangle} width={44} />
    <Text size={15} lines={1}>
      {contact.shownName}
    </Text>
  </label>
)
