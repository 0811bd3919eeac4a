/*
 * Fills in the shared provider page with a question about the user's Alipay account. The script of
 * that page posts `auth_info` together with the value of the pressed button, and the code in the
 * answer selects one of the endings given here.
 */
import { html, Markup } from './html.ts'
import { providerPage } from './providerPage.ts'

/** Here Alipay asks the user whether the app may know the account. Without `account`, the request was altered on its way. */
export function authorizePage(auth_info: string, account: string | undefined): Markup {
  return providerPage({
    provider: 'alipay',
    title: '支付宝授权',
    question: { auth_info },
    endings: { 9000: ['done', '已授权'], 4000: ['failed', '授权已过期，请重试'] },
    replies: { closed: { resultStatus: '6001' }, unknown: { resultStatus: '4000' } },
    body: html`<style>${style}</style>
<section class="card">
  <img src="/icon-192.png" alt="" width="64" height="64">
  <h2>Quovix 申请使用</h2>
  <p>你的支付宝账号，用来接收提现</p>
  <p class="account">${account ? `当前账号 ${account}` : '授权信息有误，请返回重试'}</p>
</section>
${account ? agree : ''}`,
  })
}

/**
 * Agreeing sends 9000 and waits for an answer. Refusing has no `data-sent`, so nothing is posted
 * and the app gets 6001 at once, the same reply as when the page is closed.
 */
const agree = html`<button class="main" data-sent="9000">同意授权</button>
<button class="refuse" data-reply='{"resultStatus":"6001"}'>拒绝</button>`

const style = new Markup(`
.card { margin-bottom: 24px; padding: 40px 20px 20px; text-align: center }
.card img { border-radius: 16px }
h2 { margin: 20px 0 4px; font-size: 20px; font-weight: 500 }
.card p { color: #5b6676 }
.card .account { margin-top: 32px; padding-top: 16px; border-top: 1px solid #eef1f5; font-size: 14px }
.refuse { height: 50px; color: #5b6676; font-size: 16px }
`)
