import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const seeds = 'server/seeds'

/** Each text of the demo data stands between quotes. */
const textsOf = (file: string) => readFileSync(join(seeds, file), 'utf8').split(/['"`\n]/)

/** What people write in good faith: no word of the lists may stand in it. */
export const ordinaryTexts = (): string[] => [
  ...readFileSync('scripts/ordinarySentences.txt', 'utf8').split('\n'),
  ...readdirSync(seeds)
    .filter((file) => file.endsWith('.ts'))
    .flatMap(textsOf),
]
