import { connectChat } from '@/app/connectChat'
import { connectServices } from '@/app/connectServices'
import { registerPushHandlers } from '@/app/openNotification'
import { applyUserSession } from '@/auth/userSession'
import { AudioRecorderManager } from '@/media/capture/AudioRecorderManager'
import { AppGlobals } from '@/models/AppGlobals'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { setUpPush } from '@/platform/pushSdk'

let started: Promise<void> | undefined

/** What the app does at its start, as far as chats need it: whoever was signed in still is. */
async function start() {
  connectServices()
  ConnectivityMonitor.start()
  AudioRecorderManager.init()
  registerPushHandlers()
  await applyUserSession()
  if (!AppGlobals.currentUser) return
  connectChat({ isLogin: false })
  setUpPush()
}

export function startDemo(): Promise<void> {
  started ??= start()
  return started
}
