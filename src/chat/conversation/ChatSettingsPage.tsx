import { useState } from 'react'
import { useTableValue } from '@/chat/tableList'
import { attempt } from '@/core/attempt'
import { ChatContactDao } from '@/im/database/ChatContactDao'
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

declare module '@/core/navigator' {
  interface RouteArguments {
    '/chatSetting': ChatSettingsArguments
  }
}

const { setTop, setDisturb, setShield } = ChatContactDao

const switches = {
  isTop: { title: '设为置顶', store: setTop },
  disturb: { title: '消息免打扰', store: setDisturb },
  shield: { title: '屏蔽此人', store: setShield },
}

type Setting = keyof typeof switches

/** How this phone treats a chat. */
export function ChatSettingsPage({ chat_user: chat }: ChatSettingsArguments) {
  const { username = '', nickname, photo_url, user_type } = chat
  const isGroup = user_type === '2'
  const stored = useTableValue(() => ChatContactDao.findByUsername(username))
  const settings: Setting[] = isGroup ? ['isTop', 'disturb'] : ['isTop', 'disturb', 'shield']
  return (
    <PageScaffold bar={<CommonAppBar title="聊天设置" />} scrolls>
      <DebouncedTapArea className={styles.who} disabled={isGroup} onTap={() => openUserHome(username, nickname)}>
        <NetworkImageView address={photo_url} imageType={QVImageType.head_circle_200} width={50} />
        <span className={styles.name}>{isGroup ? nickname || '群用户' : (nickname ?? '普通用户')}</span>
        {!isGroup && <img src={AppImages.rightArrow} alt="" />}
      </DebouncedTapArea>
      {settings.map((setting) => (
        <Switch key={setting} chat={chat} stored={stored} setting={setting} />
      ))}
    </PageScaffold>
  )
}

interface SwitchProps {
  chat: ChatConversation
  /** As the tables have it: the page below may hold an older record. */
  stored: ChatConversation | undefined
  setting: Setting
}

function Switch({ chat, stored = chat, setting }: SwitchProps) {
  const { title, store } = switches[setting]
  const [chosen, setChosen] = useState<boolean>()
  const value = chosen ?? stored[setting] === 1
  const show = (next: boolean) => {
    chat[setting] = Number(next)
    setChosen(next)
  }
  const turn = async (next: boolean) => {
    show(next)
    const stored = await attempt('ChatSettingsPage', async () => {
      await store(chat.username ?? '', Number(next))
      return true
    })
    if (stored) return
    show(!next)
    showToast('操作失败')
  }
  return <SwitchRow title={title} value={value} onChange={turn} className={styles.switch} />
}
