import type { Store } from './store.ts'

/** The number after which each kind begins to count. The letter in an entry's id tells its kind. */
const starts = {
  s: 1000,
  w: 2000,
  p: 3000,
  a: 4000,
  t: 5000,
  f: 6000,
  c: 0,
  g: 1000,
  K: 0,
  comment: 0,
  order: 0,
  bill: 0,
  account: 100001000,
}

type Counted = keyof typeof starts

/** Gives out ids. None is given twice, even after its record was deleted. */
export class Ids {
  constructor(private readonly store: Store) {}

  /** `w2181` for `w` */
  next(letter: 's' | 'w' | 'p' | 'a' | 't' | 'f' | 'c' | 'g' | 'K'): string {
    return letter + this.nextNumber(letter)
  }

  nextNumber(name: Counted): number {
    const { counters } = this.store.tables
    const last = (counters.get(name)?.last ?? starts[name]) + 1
    counters.put({ name, last })
    return last
  }
}
