/*
 * Keeps what differs between the providers' cashiers in one table, and combines it with a bill
 * into the body of a provider page. A button's `data-sent` code is posted with the question, and
 * the code in the answer picks the ending. The trial buttons use the same two attributes as the
 * main one, so the page's script needs no special case for them.
 */
import { html, Markup } from './html.ts'
import { type Ending, type Provider, providerPage } from './providerPage.ts'

/** An outcome that the user can try out: what is sent to the provider, and what the app gets instead of the provider's answer. */
interface Trial {
  name: string
  /**
   * Without it, nothing is posted and the app gets `reply` at once.
   */
  sent?: string
  /**
   * Without it, the app gets the provider's own answer, a second after the ending is shown.
   */
  reply?: object
}

interface Cashier {
  title: string
  /**
   * The code that the main button sends. WeChat's '0' still counts as present in the page's
   * script, because a string that is not empty is truthy.
   */
  paid: string
  /**
   * Keyed by `resultStatus` or `errCode`. A numeric code finds its text key, so -1 finds '-1'. A
   * code without an entry is shown as failed, with a general text.
   */
  endings: Record<string, Ending>
  /**
   * `unknown` is also looked up in `endings`: after a broken request, Alipay's 8000 shows "later",
   * while WeChat's -1 shows "failed".
   */
  replies: Record<'closed' | 'unknown', object>
  trials: Trial[]
}

/**
 * The last trial of each provider sends the code for paid but gives the app the reply for closed.
 * With Alipay, 9000 is posted and the app gets 6001, so the app must learn of the payment in some
 * other way than from this page. No ending is shown then.
 */
const cashiers: Record<Provider, Cashier> = {
  alipay: {
    title: '支付宝收银台',
    paid: '9000',
    endings: {
      9000: ['done', '付款成功'],
      8000: ['later', '银行正在确认'],
      5000: ['done', '该订单已付过款'],
      4000: ['failed', '付款未成功'],
    },
    replies: { closed: { resultStatus: '6001' }, unknown: { resultStatus: '8000' } },
    trials: [
      { name: '余额不足', sent: '4000' },
      { name: '没有网络', reply: { resultStatus: '6002' } },
      { name: '稍后才确认', sent: '8000' },
      { name: '付款后直接离开', sent: '9000', reply: { resultStatus: '6001' } },
    ],
  },
  wechat: {
    title: '微信支付',
    paid: '0',
    endings: { 0: ['done', '支付成功'], '-1': ['failed', '支付未成功'] },
    replies: { closed: { errCode: -2 }, unknown: { errCode: -1 } },
    trials: [
      { name: '余额不足', sent: '-1' },
      { name: '付款后直接离开', sent: '0', reply: { errCode: -2 } },
    ],
  },
}

interface Bill {
  id: string
  subject: string
  /** Yuan. */
  amount: string
}

/** The page where the user pays. Without `bill`, the request was altered on its way, and there is nothing to pay. */
export function cashierPage(provider: Provider, question: object, bill: Bill | undefined): Markup {
  const { title, paid, endings, replies, trials } = cashiers[provider]
  return providerPage({
    ...{ provider, title, question, endings, replies },
    body: bill ? billView(bill, paid, trials) : html`<p class="broken">订单信息有误，请返回重试</p>`,
  })
}

/**
 * The trials are joined into one string, which has to be wrapped in `Markup` again, or `html`
 * would escape the tags of the buttons.
 */
const billView = ({ id, subject, amount }: Bill, paid: string, trials: Trial[]) => html`<style>${style}</style>
<section class="card bill">
  <p class="payee"><img src="/icon-192.png" alt="" width="24" height="24">Quovix 约拍</p>
  <p class="amount"><small>¥</small>${amount}</p>
  <dl>
    <div><dt>商品</dt><dd>${subject}</dd></div>
    <div><dt>交易号</dt><dd>${id}</dd></div>
    <div><dt>付款方式</dt><dd>账户余额</dd></div>
  </dl>
</section>
<button class="main" data-sent="${paid}">确认付款</button>
<section class="trials">
  <h2>演示收银台，不会真的扣款。也可以试试：</h2>
  ${new Markup(trials.map((trial) => trialView(trial).text).join(''))}
</section>`

/**
 * An empty attribute counts as absent in the page's script. The quotes of the JSON are escaped
 * here and restored by the browser when the script reads `dataset`, so `{"errCode":-2}` arrives
 * intact.
 */
const trialView = ({ name, sent = '', reply }: Trial) =>
  html`<button data-sent="${sent}" data-reply="${reply ? JSON.stringify(reply) : ''}">${name}</button>`

/**
 * The automatic top margin of `.trials` pushes them to the bottom, which works because `main` of
 * the provider page is a flex column that fills the height.
 */
const style = new Markup(`
.bill { margin-bottom: 24px; padding: 28px 20px 8px }
.payee { display: flex; align-items: center; justify-content: center; gap: 8px; color: #5b6676 }
.payee img { border-radius: 6px }
.amount { margin: 8px 0 28px; font-size: 44px; font-weight: 600; line-height: 1.2; text-align: center; font-variant-numeric: tabular-nums }
.amount small { margin-right: 4px; font-size: 26px }
dl div { display: flex; gap: 16px; padding: 12px 0; border-top: 1px solid #eef1f5; font-size: 14px }
dt { flex: none; color: #8791a0 }
dd { flex: 1; min-width: 0; text-align: right; overflow-wrap: anywhere }
.trials { display: grid; grid-template-columns: 1fr 1fr; gap: 10px; margin-top: auto; padding-top: 32px }
h2 { grid-column: 1 / -1; color: #8791a0; font-size: 12px; font-weight: 400; text-align: center }
.trials button { height: 44px; border: 1px solid #dde3eb; border-radius: 10px; color: #5b6676; font-size: 14px }
.trials button:active { background: #e9edf3 }
`)
