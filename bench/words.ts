import { readFileSync } from 'node:fs'
import { buildTrie, containsWord } from '../src/wordfilter/WordTrie.ts'
import type { Figure } from './Figure.ts'

const repeat = 400

function milliseconds(run: () => unknown): number {
  const start = performance.now()
  for (let count = 0; count < repeat; count++) run()
  return performance.now() - start
}

/** The check walks a text once, whatever stands in it: ten times the text takes ten times as long. */
export function benchWords(): Figure[] {
  const words = buildTrie(readFileSync('src/wordfilter/words.txt', 'utf8').split('[sensitive]')[1]?.split('\n') ?? [])
  // A character that begins many words, but none of them.
  const [first] = [...words].sort(([, one], [, other]) => other.size - one.size)[0] ?? ['']
  const texts: [name: string, make: (length: number) => string][] = [
    ['a chat', (length) => '周六下午三点在断桥见，记得带伞。'.repeat(length).slice(0, length)],
    ['exclamation marks', (length) => first.padEnd(length, '!')],
    ['one character', (length) => first.repeat(length)],
  ]
  return texts.map(([name, make]) => {
    const [short, long] = [make(500), make(5000)]
    // The fastest of some rounds: others have waited for the machine.
    const rounds = Array.from({ length: 9 }, () => ({
      short: milliseconds(() => containsWord(words, short)),
      long: milliseconds(() => containsWord(words, long)),
    }))
    const value = Math.min(...rounds.map((round) => round.long)) / Math.min(...rounds.map((round) => round.short))
    return { name: `word check of 5,000 characters, against 500: ${name}`, value, limit: 12, unit: '×' }
  })
}
