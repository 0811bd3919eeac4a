import type { Ground } from '../ground.ts'
import type { Account } from '../tables/people.ts'

/** Look-alikes of characters in the words below: letters from other scripts, digits, and traditional Chinese characters. */
const lookalikes = Object.entries({
  ...{ q: 'ԛզꞯɋ', u: 'υսᴜꓴ', o: 'оοօσᴏⲟꓳ໐0〇', v: 'ѵνᴠʋꓦ', i: 'іιıɪɩӏꓲl1|', x: 'хχꓫ×' },
  ...{ 员: '員', 统: '統', 台: '臺', 级: '級', 务: '務', 饰: '飾', 装: '裝' },
})
const letterOf = new Map(lookalikes.flatMap(([letter, signs]) => [...signs].map((sign) => [sign, letter])))

/** A name as it looks to a reader: look-alikes replaced, without spaces, punctuation and invisible characters. */
function readable(text: string): string {
  const plain = text.normalize('NFKD').toLowerCase()
  const letters = plain.replace(/[^\p{L}\p{N}×|]|[丨丶丿]|\p{Default_Ignorable_Code_Point}/gu, '')
  return Array.from(letters, (sign) => letterOf.get(sign) ?? sign).join('')
}

/**
 * The name of the service, also with repeated letters or a stroke for its "i", and what it calls its staff and their notices. The family
 * name 上官 and words like 极客服饰 contain the same characters, but are harmless.
 */
const officialWords = /q+u+o+v+i*x|(?<!上)官方|客服(?![务饰装])|(平台|超级|系统)(工作人员|管理员|消息|通知)/

/** Forbidden at the beginning only: others may be called 图书管理员 (librarian). */
const officialNames = /^(工作人员|管理员)/

/** Whether a name could be taken for the service or one of its staff. */
export function soundsOfficial({ store }: Ground, name: string): boolean {
  const text = readable(name)
  if (officialWords.test(text) || officialNames.test(text)) return true
  return text !== '' && store.tables.accounts.all().some((one) => one.isStaff && readable(one.nickname) === text)
}

/** The nickname of a user who has not chosen one. */
export const usualNickname = (mobile: string) => `用户${mobile.slice(-4)}`

/** Control characters, which reverse the text behind them or break the line. */
const unfit = /[\p{Cc}\u202a-\u202e\u2066-\u2069]/gu
const visible = /[^\p{Default_Ignorable_Code_Point}\p{Z}\p{M}\u2800]/u

/** The nickname without control characters; undefined if it is not allowed. `me`: the account that wants it, if it exists already. */
export function readNickname(server: Ground, wanted: string, me?: Account): string | undefined {
  const name = wanted.replace(unfit, '').trim()
  if (!visible.test(name)) return undefined
  return me?.isStaff || !soundsOfficial(server, name) ? name : undefined
}
