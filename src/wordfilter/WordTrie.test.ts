/*
 * Checks `buildTrie` and `containsWord` together on one small list of words.
 */
import { expect, it } from 'vitest'
import { buildTrie, containsWord } from './WordTrie'

/**
 * The order matters: 葡萄 comes after 葡萄干 and cuts it short, while 梨 树 is stored as 梨树 and then
 * covers 梨树园.
 */
const words = buildTrie(['苹果', '葡萄干', 'Kiwi', '桃', '梨 树', '梨树园', '葡萄'])

it.each([
  ['', false],
  ['……！ _', false],
  ['苹果', true],
  ['我买了苹', false],
  ['红苹果树', true],
  ['苹，（果', true],
  ['苹 … 果', true],
  ['苹\n果', false],
  ['苹、果', false],
  ['Kiwis', true],
  ['KIWI', true],
  ['苹葡萄', true],
  ['葡葡萄', true],
  ['一棵梨树', true],
  ['🍑', false],
  ['最后是桃', true],
])('finds a word in %j: %s', (text, isFound) => {
  expect(containsWord(words, text)).toBe(isFound)
})
