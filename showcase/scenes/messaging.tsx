import { useEffect, useState } from 'react'
import { endUserSession } from '@/auth/userSession'
import { AppEventState, QVAppEventType } from '@/core/AppEventBloc'
import { useBlocListener } from '@/core/bloc/useBloc'
import { RouteTable } from '@/core/RouteTable'
import { PhotoBrowserPage } from '@/media/browser/PhotoBrowserPage'
import { AppGlobals } from '@/models/AppGlobals'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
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

  useBlocListener(AppGlobals.appEventBloc, async (state) => {
    if (!(state instanceof AppEventState) || state.type !== QVAppEventType.alert) return
    if (state.endsSession) await endUserSession()
    ConfirmDialog.show(String(state.value))
  })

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
