/*
 * Draws a group's members as a row of faces that scrolls sideways, where a tap opens the person's
 * home page. For the owner, two more entries follow in the same list, `true` for adding and
 * `false` for removing members. The type of an entry decides how it is drawn, and a boolean is
 * passed on as `addFlag` to the page for choosing people.
 */
import { Virtualizer } from 'virtua'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatConversation } from '@/models/ChatConversation'
import { openUserHome } from '@/people/openUserHome'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './GroupMemberStrip.module.css'

interface GroupMemberStripProps {
  group: ChatConversation
  /** The owner first. */
  members: readonly ChatConversation[]
}

/** The members of a group. Its owner can also add and remove some. */
export function GroupMemberStrip({ group, members }: GroupMemberStripProps) {
  // The first check matters when the list is empty and nobody is logged in: both names would be
  // undefined, thus equal, and the signs for adding and removing would appear.
  const isOwner = members[0] !== undefined && members[0].username === AppGlobals.currentUser?.username
  // One page serves both purposes: `true` opens it for adding, `false` for removing.
  const choose = (addFlag: boolean) =>
    navigator.push(RouteTable.chatGroupChatSelectionPage, { addFlag, groupUser: group })
  return (
    <div className={styles.strip}>
      <Virtualizer data={[...members, ...(isOwner ? [true, false] : [])]} horizontal itemSize={60} bufferSize={60}>
        {(entry) =>
          typeof entry === 'boolean' ? (
            <DebouncedTapArea
              key={String(entry)}
              className={styles.face}
              aria-label={entry ? '添加成员' : '移除成员'}
              onTap={() => choose(entry)}
            >
              <RoundIconBox isAdding={entry} />
            </DebouncedTapArea>
          ) : (
            <DebouncedTapArea
              key={entry.username}
              className={styles.face}
              onTap={() => openUserHome(entry.username, entry.nickname)}
            >
              <NetworkImageView address={entry.photo_url} imageType={QVImageType.head_circle_200} width={45} />
              <span className={styles.name}>{entry.nickname}</span>
            </DebouncedTapArea>
          )
        }
      </Virtualizer>
    </div>
  )
}

/** A round icon with a plus or a minus. */
const RoundIconBox = ({ isAdding }: { isAdding: boolean }) => (
  <svg viewBox="0 0 45 45" className={styles.sign} aria-hidden="true">
    <circle cx="22.5" cy="22.5" r="21" />
    <path d={`M11.25 22.5h22.5${isAdding ? 'M22.5 11.25v22.5' : ''}`} />
  </svg>
)
