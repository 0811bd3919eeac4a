import { BehaviorSubject } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { outside } from './outside'
import { type PhoneShareOutcome, shareByPhone } from './shareByPhone'
import { showToast } from './showToast'

/** An account that is signed in to WeChat on this phone. */
export interface WechatAccount {
  account: string
  nickname: string
  headimgurl: string
}

interface WechatAuthResponse {
  /** 0: agreed. -2: cancelled. -4: refused. Others: WeChat has failed. */
  errCode: number
  /** Works once. */
  code?: string
}

/** Where WeChat shares to: a chat with a friend, or the user's Moments. */
export enum QVSharePlatform {
  WX_SESSION = 'session',
  WX_TIMELINE = 'timeline',
}

/** A link with its title, text and small picture, or a picture alone. */
export interface WechatShareMessage {
  scene: QVSharePlatform
  title?: string
  description?: string
  web_url?: string
  /** Address of the small picture beside the link. */
  image_url?: string
  image?: File
}

export type WechatShareOutcome = Exclude<PhoneShareOutcome, 'missing'>

const cancelled: WechatAuthResponse = { errCode: -2 }
const refused: WechatAuthResponse = { errCode: -4 }

let accounts: WechatAccount[] = []

/**
 * WeChat on this phone. A local stand-in plays it: that has accounts to choose from, and issues the codes. If it does not
 * answer, WeChat counts as not installed.
 */
export const wechatSdk = {
  installed: new BehaviorSubject(false),

  /** Lets the user choose an account and agree. Filled by src/app/connectServices.ts. */
  askConsent: async (_accounts: WechatAccount[]): Promise<WechatAccount | 'refused' | 'cancelled'> => 'cancelled',

  async sendAuth(scope: string, state: string): Promise<WechatAuthResponse> {
    const consent = await wechatSdk.askConsent(accounts)
    if (consent === 'cancelled') return cancelled
    if (consent === 'refused') return refused
    return outside.ask('wechat/authorize/', { account: consent.account, scope, state })
  },

  /** 0: paid. -2: cancelled. Others: it has failed. `params` are the server's, unchanged. */
  async pay(params: object): Promise<{ errCode: number }> {
    const texts = Object.entries(params).map(([key, value]) => [key, String(value)])
    const answer = await outside.showCashier('wechat/pay/', Object.fromEntries(texts))
    return (answer as { errCode: number } | undefined) ?? cancelled
  },

  /** Asks the user whether to send a message, where the browser has no share sheet. Filled by src/app/connectServices.ts. */
  askShare: async (_message: WechatShareMessage): Promise<boolean> => false,

  async share(message: WechatShareMessage): Promise<WechatShareOutcome> {
    const { title, description, web_url, image } = message
    const outcome = await shareByPhone(image ? { files: [image] } : { title, text: description, url: web_url })
    if (outcome !== 'missing') return outcome
    return (await wechatSdk.askShare(message)) ? sendMessage(message) : 'cancelled'
  },
}

async function sendMessage({ scene, image, ...link }: WechatShareMessage): Promise<WechatShareOutcome> {
  const content = image
    ? { image: await toDataAddress(image) }
    : { ...link, description: link.description || link.web_url }
  const { errCode } = await outside.ask<{ errCode: number }>('wechat/share/', { scene, ...content })
  if (errCode !== 0) return 'failed'
  showToast('已发送')
  return 'sent'
}

const toDataAddress = (file: Blob) =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })

/** Called once, at the launch. */
export async function registerWechatApi() {
  try {
    accounts = await outside.ask('wechat/accounts/')
    wechatSdk.installed.next(accounts.length > 0)
  } catch (error) {
    AppLogger.warning(error, 'WeChat is not installed')
  }
}

export const isWechatInstalled = () => wechatSdk.installed.value
