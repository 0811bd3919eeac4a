import { BehaviorSubject } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { outside } from './outside'

/** An account that is signed in to WeChat on this phone. */
export interface WechatAccount {
  account: string
  nickname: string
  headimgurl: string
}

export interface WechatAuthResponse {
  /** 0: agreed. -2: cancelled. -4: refused. Others: WeChat has failed. */
  errCode: number
  /** Works once. */
  code?: string
}

/** Whom something goes to: a friend, or everybody who reads one's moments. */
export enum QVSharePlatform {
  WX_SESSION = 'session',
  WX_TIMELINE = 'timeline',
}

const cancelled: WechatAuthResponse = { errCode: -2 }
const refused: WechatAuthResponse = { errCode: -4 }

let accounts: WechatAccount[] = []

/**
 * WeChat on this phone. Its stand-in has accounts to choose from, and hands out the codes. Where it does not answer, WeChat
 * is not installed.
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
}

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
