import type { Figure } from '../bench/Figure.ts'
import { benchRecords } from '../bench/records.ts'
import { benchSlowPhone } from '../bench/slowPhone.ts'
import { build } from './build.ts'

await build()
const figures: Figure[] = [...(await benchSlowPhone()), ...benchRecords()]
for (const { name, value, limit, unit } of figures) {
  console.log(`${value <= limit ? '✓' : '✗'} ${name}: ${value.toFixed(1)} ${unit} (at most ${limit})`)
}
if (figures.some(({ value, limit }) => !(value <= limit))) process.exit(1)
