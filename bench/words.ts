import { readFileSync } from 'node:fs'
import { buildTrie, containsWord } from '../src/wordfilter/WordTrie.ts'
import type { Figure } from './Figure.ts'
import { processorTime } from './processorTime.ts'

const repeat = 400

const repeated = (run: () => unknown) =>
  processorTime(() => {
    for (let count = 0; count < repeat; count++) run()
  })

/** The check walks a text once, whatever stands in it: ten times the text takes ten times as long. */
export async function benchWords(): Promise<Figure[]> {
  const words = buildTrie(readFileSync('src/wordfilter/words.txt', 'utf8').split('[sensitive]')[1]?.split('\n') ?? [])
  // The character that begins the most words. Alone it is none.
  const [first] = [...words].sort(([, one], [, other]) => other.size - one.size)[0] ?? ['']
  const texts: [name: string, make: (length: number) => string][] = [
    ['a chat', (length) => '周六下午三点在断桥见，记得带伞。'.repeat(length).slice(0, length)],
    ['exclamation marks', (length) => first.padEnd(length, '!')],
    ['one character', (length) => first.repeat(length)],
  ]
  const figures: Figure[] = []
  for (const [name, make] of texts) {
    const measure = async (length: number) => {
      const text = make(length)
      const times: number[] = []
      // The fastest of some rounds: the garbage collector comes when it likes.
      while (times.length < 9) times.push(await repeated(() => containsWord(words, text)))
      return Math.min(...times)
    }
    const value = (await measure(5000)) / (await measure(500))
    figures.push({ name: `word check of 5,000 characters, against 500: ${name}`, value, limit: 12, unit: '×' })
  }
  return figures
}
