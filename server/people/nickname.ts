import type { Ground } from '../ground.ts'
import type { Account } from '../tables/people.ts'

/** What is read as a sign of the words below: letters from other scripts, figures, and the signs of Taiwan and Hong Kong. */
const lookalikes = Object.entries({
  ...{ q: 'ԛզꞯɋ', u: 'υսᴜꓴ', o: 'оοօσᴏⲟꓳ໐0〇', v: 'ѵνᴠʋꓦ', i: 'іιıɪɩӏꓲl1|', x: 'хχꓫ×' },
  ...{ 员: '員', 统: '統', 台: '臺', 级: '級', 务: '務', 饰: '飾', 装: '裝' },
})
const letterOf = new Map(lookalikes.flatMap(([letter, signs]) => [...signs].map((sign) => [sign, letter])))

/** As the eye reads it, without what is not seen or only stands between the letters. */
function readable(text: string): string {
  const plain = text.normalize('NFKD').toLowerCase()
  const letters = plain.replace(/[^\p{L}\p{N}×|]|[丨丶丿]|\p{Default_Ignorable_Code_Point}/gu, '')
  return Array.from(letters, (sign) => letterOf.get(sign) ?? sign).join('')
}

/**
 * The service, with letters twice or a stroke for its "i", and what it calls its staff and their news. The family name 上官 and words like
 * 极客服饰 hold the same signs, and mean nobody's office.
 */
const officialWords = /q+u+o+v+i*x|(?<!上)官方|客服(?![务饰装])|(平台|超级|系统)(工作人员|管理员|消息|通知)/

/** Others may have such a word in their names: 图书管理员. */
const officialNames = /^(工作人员|管理员)/

/** Whether somebody called so passes for the service or one of its staff. */
export function soundsOfficial({ store }: Ground, name: string): boolean {
  const text = readable(name)
  if (officialWords.test(text) || officialNames.test(text)) return true
  return text !== '' && store.tables.accounts.all().some((one) => one.isStaff && readable(one.nickname) === text)
}

/** Of whoever has not chosen one. */
export const usualNickname = (mobile: string) => `用户${mobile.slice(-4)}`

/** These turn round what stands behind them, or break the line. */
const unfit = /[\p{Cc}\u202a-\u202e\u2066-\u2069]/gu
const visible = /[^\p{Default_Ignorable_Code_Point}\p{Z}\p{M}\u2800]/u

/** The name as others may see it; nothing when they may not. `me`: who wants it, where he is known already. */
export function readNickname(server: Ground, wanted: string, me?: Account): string | undefined {
  const name = wanted.replace(unfit, '').trim()
  if (!visible.test(name)) return undefined
  return me?.isStaff || !soundsOfficial(server, name) ? name : undefined
}
