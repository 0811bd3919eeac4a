/*
 * Pairs sample texts with the verdict expected for them, where true stands for a text without a
 * listed word. One small list of words serves all the rows.
 */
import { expect, it } from 'vitest'
import { SensitiveWordFilter } from './SensitiveWordFilter'
import { buildTrie } from './WordTrie'

const words = buildTrie(['苹果', '葡萄干', 'Kiwi', '桃', '梨 树', '梨树园', '葡萄'])

it.each([
  ['', true],
  ['……！ _', true],
  ['苹果', false],
  ['我买了苹', true],
  ['红苹果树', false],
  ['苹，（果', false],
  ['苹 … 果', false],
  ['苹\n果', true],
  ['苹、果', true],
  ['kiwis', false],
  ['KIWI', false],
  ['苹葡萄', false],
  ['葡葡萄', false],
  ['一棵梨树', false],
  ['🍑', true],
  ['最后是桃', false],
])('passes %j: %s', (text, isClean) => {
  expect(SensitiveWordFilter.scan(words, text)).toBe(isClean)
})
