/*
 * Shows who the chat is with, and switches that are stored with the conversation on this phone.
 * The stored record is read anew through `useTableValue`, and the switches wait for it. A switch
 * shows the user's choice at once, writes it to the table, and takes it back if that fails.
 */
import { useState } from 'react'
import { AppLogger } from '@/core/AppLogger'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { useTableValue } from '@/im/useTableValue'
import type { ChatConversation } from '@/models/ChatConversation'
import { openUserHome } from '@/people/openUserHome'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { SwitchRow } from '@/ui/rows/SwitchRow'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './ChatSettingsPage.module.css'

interface ChatSettingsArguments {
  /** The partner or the group. */
  chat_user: ChatConversation
}

/**
 * Merges the route into the navigator's own interface, so that the compiler checks what is pushed
 * with it.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/chatSetting': ChatSettingsArguments
  }
}

/**
 * These are later called without their object, so they must not depend on `this`.
 */
const { setTop, setDisturb, setShield } = ChatContactDao

/**
 * The keys are also the names of the fields in `ChatConversation`: a switch reads its value from
 * `chat[setting]`.
 */
const switches = {
  isTop: { title: '设为置顶', store: setTop },
  disturb: { title: '消息免打扰', store: setDisturb },
  shield: { title: '屏蔽此人', store: setShield },
}

type Setting = keyof typeof switches

/** The settings of a chat, which only this phone knows. */
export function ChatSettingsPage({ chat_user: chat }: ChatSettingsArguments) {
  const { username = '', nickname, photo_url, isGroup } = chat
  // The given record may be outdated.
  const stored = useTableValue(async () => (await ChatContactDao.findByUsername(username)) ?? chat)
  // A group has no switch for blocking, which concerns a single person.
  const settings: Setting[] = isGroup ? ['isTop', 'disturb'] : ['isTop', 'disturb', 'shield']
  return (
    <PageScaffold bar={<CommonAppBar title="聊天设置" />} scrolls>
      <DebouncedTapArea className={styles.who} disabled={isGroup} onTap={() => openUserHome(username, nickname)}>
        <NetworkImageView address={photo_url} imageType={QVImageType.head_circle_200} width={50} />
        <span className={styles.name}>{isGroup ? nickname || '群用户' : (nickname ?? '普通用户')}</span>
        <img src={AppImages.rightArrow} alt="" />
      </DebouncedTapArea>
      {stored && settings.map((setting) => <Switch key={setting} chat={stored} setting={setting} />)}
    </PageScaffold>
  )
}

interface SwitchProps {
  chat: ChatConversation
  setting: Setting
}

function Switch({ chat, setting }: SwitchProps) {
  const { title, store } = switches[setting]
  /** The new value, which shows before it is stored. */
  const [chosen, setChosen] = useState<boolean>()
  const turn = async (next: boolean) => {
    setChosen(next)
    try {
      // Stored as 1 or 0, the form in which the value is read back below.
      await store(chat.username ?? '', Number(next))
    } catch (error) {
      AppLogger.error(error, 'ChatSettingsPage')
      // Without a choice, the switch falls back to the stored value.
      setChosen(undefined)
      showToast('操作失败')
    }
  }
  // A choice of `false` must win over a stored 1, hence `??` and not `||`. A field that was never
  // set counts as off.
  return <SwitchRow title={title} value={chosen ?? chat[setting] === 1} onChange={turn} className={styles.switch} />
}
