import { useEffect, useState } from 'react'
import { RouteTable } from '@/core/RouteTable'
import { PhotoBrowserPage } from '@/media/browser/PhotoBrowserPage'
import { AppGlobals } from '@/models/AppGlobals'
import { AccountChoice } from '../messaging/AccountChoice'
import { ChatList } from '../messaging/ChatList'
import { DemoChatPage } from '../messaging/DemoChatPage'
import { startDemo } from '../messaging/startDemo'
import type { SceneGroup } from '../Scene'

/** Two demo accounts in two windows: `localhost` and `127.0.0.1` keep a login each. */
function MessagingDemo() {
  const [isReady, setIsReady] = useState(false)
  useEffect(() => {
    startDemo().then(() => setIsReady(true))
  }, [])

  if (!isReady) return null
  return AppGlobals.currentUser ? <ChatList /> : <AccountChoice />
}

export const group: SceneGroup = {
  title: '聊天',
  scenes: [
    {
      name: 'messaging',
      view: <MessagingDemo />,
      pages: {
        [RouteTable.loginMobilePage]: AccountChoice,
        [RouteTable.chatPage]: DemoChatPage,
        [RouteTable.galleryBrowserPage]: PhotoBrowserPage,
      },
      hasDatabase: true,
    },
  ],
}
