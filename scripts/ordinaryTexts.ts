import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const seeds = 'server/seeds'

/** Each text of the demo data stands between quotes. */
const textsOf = (file: string) => readFileSync(join(seeds, file), 'utf8').split(/['"`\n]/)

/** Ordinary texts: no word of the lists may occur in them. */
export const ordinaryTexts = (): string[] => [
  ...readFileSync('scripts/ordinarySentences.txt', 'utf8').split('\n'),
  ...readdirSync(seeds)
    .filter((file) => file.endsWith('.ts'))
    .flatMap(textsOf),
]
