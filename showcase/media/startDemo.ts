import { connectChat } from '@/app/connectChat'
import { connectServices } from '@/app/connectServices'
import { registerPushHandlers } from '@/app/openNotification'
import { applyUserSession } from '@/auth/userSession'
import { AppGlobals } from '@/models/AppGlobals'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { setUpPush } from '@/platform/pushSdk'

/** What the app does at its start, as far as uploads and the cards of orders need it: whoever was signed in still is. */
export async function startDemo() {
  connectServices()
  ConnectivityMonitor.start()
  registerPushHandlers()
  await applyUserSession()
  if (!AppGlobals.currentUser) return
  connectChat({ isLogin: false })
  setUpPush()
}
