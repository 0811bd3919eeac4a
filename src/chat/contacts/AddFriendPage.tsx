import { useState } from 'react'
import { Relation } from '@/agreed/Relation'
import { sendCommand } from '@/chat/sendCommand'
import { tellFailure } from '@/chat/tellFailure'
import { navigator } from '@/core/navigator'
import { plainNumber } from '@/core/plainNumber'
import { within } from '@/core/within'
import { CommandError } from '@/im/ChatSocketManager'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { fetchUsersInfo, UserFetchType } from '@/im/fetchUsersInfo'
import { sendFriendRequest } from '@/im/friendCommands'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatConversation } from '@/models/ChatConversation'
import { openUserHome } from '@/people/openUserHome'
import { showToast } from '@/platform/showToast'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { PillButton } from '@/ui/controls/PillButton'
import { cancelOpening, openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './AddFriendPage.module.css'

const patience = 10_000

async function isFriend(username = ''): Promise<boolean> {
  const { relation = 0 } = (await ChatContactDao.findByUsername(username)) ?? {}
  return (relation & Relation.friends) === Relation.friends
}

/** Resolves to an empty object if there is no such user, and to undefined if the search has failed. */
async function lookUp(text: string): Promise<{ user?: ChatConversation } | undefined> {
  try {
    const [user] = await within(patience, fetchUsersInfo(UserFetchType.one, text))
    return { user }
  } catch (error) {
    // Some servers refuse a search for an unknown user, and send no text with the refusal.
    if (error instanceof CommandError && error.reason === 'refused' && !error.message) return {}
    tellFailure(error, '请求超时~')
  }
}

/** Finds a user by mobile number or user name, and sends a friend request. */
export function AddFriendPage() {
  const [found, setFound] = useState<{ user?: ChatConversation }>()
  /** Also takes away who was found or is still looked for: +添加 would stand below another user's number. */
  const refuse = (reason: string) => {
    cancelOpening()
    setFound(undefined)
    showToast(reason)
  }
  const search = async (typed: string) => {
    const text = plainNumber(typed)
    const { phone, username } = AppGlobals.currentUser ?? {}
    if (text === '') return
    if (text === phone || text === username) return refuse('不能添加自己')
    if (await isFriend(text)) return refuse('对方已经是你的好友')
    setFound(undefined)
    await openOnAnswer(
      `user ${text}`,
      () => lookUp(text),
      (answer) => answer && setFound(answer),
      '正在搜索...',
    )
  }
  return (
    <PageScaffold bar={<TitleBar title="添加朋友" flat />} scrolls>
      <SearchInputBar className={styles.search} hint="搜索手机号/Quovix ID" autoFocus onSearch={search} />
      {found?.user && <FoundUser user={found.user} />}
      {found && !found.user && <p className={styles.nobody}>该用户不存在</p>}
    </PageScaffold>
  )
}

async function ask(user: ChatConversation) {
  await sendFriendRequest(user, `我是${AppGlobals.currentUser?.nickname ?? ''}`)
  // If the other user had asked before, the two are friends now.
  return (await isFriend(user.username)) ? '对方已经是你的好友' : '请等待对方通过'
}

function FoundUser({ user }: { user: ChatConversation }) {
  const { username, nickname, photo_url } = user
  const add = async () => {
    if (await isFriend(username)) return openUserHome(username, nickname)
    await sendCommand({
      send: () => ask(user),
      text: '正在添加...',
      failed: '添加失败',
      goOn: (outcome) => {
        showToast(outcome)
        navigator.pop()
      },
    })
  }
  return (
    <RowTile
      className={styles.user}
      leading={<NetworkImageView address={photo_url} imageType={QVImageType.head_circle_100} width={44} />}
      middle={
        <Text size={15} lines={1}>
          {nickname}
        </Text>
      }
      trailing={
        <PillButton outlined width={50} height={28} size={10} onTap={add}>
          +添加
        </PillButton>
      }
    />
  )
}
