import { readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { customPinyin, pinyin } from 'pinyin-pro'

/** Path of this file. When it changes, the list is made anew. */
export const pinyinScript = fileURLToPath(import.meta.url)

customPinyin({ 昌都: 'chāng dū', 喀什: 'kā shí' })

/** Writes the list of cities with the pinyin of each: to make it on a phone would cost a dictionary. */
export function addPinyin(from: string, to: string) {
  const { china } = JSON.parse(readFileSync(from, 'utf8')) as { china: { name: string }[] }
  const read = (name: string) => pinyin(name, { toneType: 'none', type: 'array', v: true }).join('')
  writeFileSync(to, JSON.stringify({ china: china.map(({ name }) => ({ name, pinyin: read(name) })) }))
}
