import { endUserSession, sessionServices } from '@/auth/userSession'
import { AlertEvent, eventBus } from '@/core/eventBus'
import { rememberPlace } from '@/core/rememberPlace'
import { chatSounds } from '@/im/chatSounds'
import { PushService } from '@/im/PushService'
import { AppGlobals } from '@/models/AppGlobals'
import { ApiClient } from '@/net/ApiClient'
import { login } from '@/net/login'
import { ServerConfig } from '@/net/ServerConfig'
import { appLifecycle } from '@/platform/appWindow'
import { databaseState } from '@/platform/database'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { outside } from '@/platform/outside'
import { photoShare } from '@/platform/shareByPhone'
import { showToast } from '@/platform/showToast'
import { wechatSdk } from '@/platform/wechatSdk'
import { presentAccount } from '@/storage/AccountKeys'
import { DraftStore } from '@/storage/DraftStore'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { AppRouteObserver } from './AppRouteObserver'
import { alertUser } from './alertUser'
import { closeChat, connectChat } from './connectChat'
import { uploads, voice } from './laterServices'

/** Called when a reply says that the login has expired. The server's own message may come too late, because the chat socket closes, too. */
function endSession() {
  // At the start of the app, the profile may not be loaded yet, but the login token is there.
  const wasSignedIn = AppGlobals.currentUser !== undefined || ApiClient.currentToken() !== undefined
  endUserSession()
  // A later toast replaces an earlier one. So this one waits until the caller has shown that its request has failed.
  if (wasSignedIn) setTimeout(() => showToast('登录已失效，请重新登录'))
}

/** Reloads the page after another window has signed in another user. Drafts are stored for the former user before. */
function beginAnew() {
  // This window is covered, and its button reloads it. To reload now would take the database from the window that uses it.
  if (databaseState.value === 'elsewhere') return
  DraftStore.keep()
  reload()
  // A page that has just closed goes back in the browser's history. That cancels the reload, so it is repeated.
  window.addEventListener('popstate', reload)
}

const reload = () => window.location.reload()

/** Dependency injection: gives lower floors the functions that they declare, but cannot import. */
export function connectServices() {
  ApiClient.endSession = endSession
  login.beginAnew = beginAnew
  login.end = endSession
  appLifecycle.subscribe((event) => event === 'resumed' && login.isAlive())
  // Two windows side by side are both visible, so changing between them causes no 'resumed'.
  window.addEventListener('focus', login.isAlive)
  AppRouteObserver.start()
  eventBus.on(AlertEvent).subscribe(alertUser)
  wechatSdk.askConsent = async (accounts) => {
    const isHere = rememberPlace()
    const { askWechatConsent } = await import('@/auth/WechatConsentSheet')
    return isHere() ? askWechatConsent(accounts) : 'cancelled'
  }
  wechatSdk.askShare = async (message) => {
    const isHere = rememberPlace()
    const { askWechatShare } = await import('@/share/WechatShareCard')
    return isHere() && askWechatShare(message)
  }
  photoLibrary.account = presentAccount
  photoShare.askTap = () => ConfirmDialog.ask('下载完成，是否存到手机相册？', '存到相册')
  outside.host = () => ServerConfig.baseUrl
  outside.showCashier = async (path, params) => {
    const isHere = rememberPlace()
    const { showCashier } = await import('@/pay/showCashier')
    return isHere() ? showCashier(path, params) : undefined
  }
  sessionServices.connectChat = connectChat
  sessionServices.closeChat = closeChat
  sessionServices.setPushTags = PushService.setTags
  sessionServices.bindPushDevice = PushService.bindRegistrationId
  sessionServices.endPush = PushService.end
  sessionServices.goOnWithUploads = async () => (await uploads()).goOnWithUploads()
  sessionServices.dropUploads = async (account) => (await uploads()).dropUploads(account)
  chatSounds.playChatSound = async () => (await voice()).playSendSound()
  chatSounds.playNotifySound = async () => (await voice()).playReceiveSound()
}
