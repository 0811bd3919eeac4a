import { readFileSync, writeFileSync } from 'node:fs'
import { profaneWords } from '@2toad/profanity'
import chineseWords from 'naughty-words/zh.json' with { type: 'json' }
import { Converter } from 'opencc-js/cn2t'
import { pinyin } from 'pinyin-pro'
import { plainText } from '../src/wordfilter/WordTrie.ts'
import { ordinaryTexts } from './ordinaryTexts.ts'
import { allowed, fillers, offers, pairs, translated, words } from './wordParts.ts'

/*
 * Writes src/wordfilter/words.txt. Run it after a change of the parts or of the ordinary texts:
 *
 *     npx tsx scripts/makeWordLists.ts
 */

const output = 'src/wordfilter/words.txt'

/** How many words of each length, from one character on. */
const sensitiveLengths = [18, 1115, 874, 619, 204, 169, 113, 61, 31, 15, 6, 2, 1, 3, 1, 2]

const toTraditional = Converter({ from: 'cn', to: 'tw' })
const toPinyin = (word: string) => pinyin(word, { toneType: 'none', v: true }).replaceAll(' ', '')
/** "ab1" → "ａｂ１" */
const toFullwidth = (word: string) =>
  word.replace(/[!-~]/g, (character) => String.fromCharCode(character.charCodeAt(0) + 0xfee0))

/** Characters outside the basic plane: the check reads each as two. */
const isRare = (word: string) => /[\ud800-\udfff]/.test(word)

const each = (first: readonly string[], second: readonly string[]) =>
  first.flatMap((one) => second.map((other) => one + other))

const texts = ordinaryTexts().map(plainText)
const isOrdinary = (word: string) => texts.some((text) => text.includes(word))

/** Words in the order in which they are wanted. */
function candidates(): string[] {
  const others = profaneWords.get('zh')?.filter((word) => translated.includes(word)) ?? []
  const found = [...chineseWords, ...others].map((word) => word.toLowerCase()).filter((word) => !allowed.includes(word))
  const paired = pairs.flatMap(([first, second]) => each([...first], [...second]))
  const offered = offers.flatMap(([first, second]) => each(first.split(' '), second.split(/\s+/)))
  const insults = [...words, ...found, ...paired].filter((word) => !isOrdinary(word) && !isRare(word))
  const filled = fillers.flatMap((filler) => insults.map((word) => [...word].join(filler)))
  // Short pinyin is part of English words.
  const spelled = [...insults, ...offered].map(toPinyin).filter((word) => word.length > 6)
  const plain = [...insults, ...insults.map(toTraditional), ...offered, ...offered.map(toTraditional)]
  return [...plain, ...insults.map(toFullwidth), ...spelled, ...filled].filter((word) => !isOrdinary(word))
}

/** Shorter words first: one that holds a chosen word would add nothing. */
function choose(from: string[], lengths: number[]): string[] {
  const chosen: string[] = []
  lengths.forEach((count, index) => {
    const fitting = [...new Set(from)].filter(
      (word) => word.length === index + 1 && !chosen.some((shorter) => word.includes(shorter)),
    )
    chosen.push(...fitting.slice(0, count))
  })
  return chosen
}

function check(name: string, list: string[], lengths: number[]) {
  const complain = (problem: string, wrong: unknown) => {
    throw new Error(`The ${name} words: ${problem}: ${wrong}`)
  }
  lengths.forEach((count, index) => {
    const found = list.filter((word) => word.length === index + 1).length
    if (found !== count) complain(`${count} of length ${index + 1} wanted`, found)
  })
  for (const word of list) {
    if (word !== plainText(word)) complain('capital letters or characters that the check skips', word)
    if (isRare(word)) complain('characters outside the basic plane', word)
    const beginning = list.find((other) => other !== word && word.startsWith(other))
    if (beginning) complain('one begins with another', word)
  }
  if (new Set(list).size !== list.length) complain('not each of them once', list.length)
}

/** What was added by hand stays. */
const [added] = readFileSync(output, 'utf8').split('[sensitive]')
const sensitive = choose(candidates(), sensitiveLengths)
check('sensitive', sensitive, sensitiveLengths)
writeFileSync(output, `${added}[sensitive]\n${sensitive.join('\n')}\n`)
