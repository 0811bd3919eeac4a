import type { Entry } from '../tables/entries.ts'
import type { Picture } from '../tables/pictures.ts'

/** All pictures of an entry. Those that stand for it in lists are `picturesOf`. */
export const picturesIn = (entry: Entry): readonly Picture[] =>
  entry.kind === 'series' ? Object.values(entry.sections).flat() : entry.pictures
