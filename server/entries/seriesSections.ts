import { Answer } from '../../src/agreed/answers.ts'
import { mostInSection } from '../../src/agreed/limits.ts'
import { incompleteSeries, partTitles, type SeriesSection, sectionNames } from '../../src/agreed/seriesParts.ts'
import { type Call, Refusal } from '../call.ts'
import type { Draft, Picture } from '../tables/pictures.ts'
import type { Series } from '../tables/series.ts'

export function readSection(call: Call): SeriesSection {
  const section = call.text('key_name')
  if (!Object.hasOwn(mostInSection, section)) throw new Refusal(Answer.unfit, 'key_name 未知')
  return section as SeriesSection
}

/** Where an uploaded picture goes: into a section of a draft, as long as there is room. */
export function intoSection(call: Call, draft: Draft, save: (draft: Draft) => void) {
  const section = readSection(call)
  const held = draft.pictures.filter((picture) => picture.section === section)
  return {
    held,
    add(picture: Picture) {
      const most = mostInSection[section]
      if (held.length >= most) throw new Refusal(Answer.notAllowed, `最多 ${most} 张`)
      save({ ...draft, pictures: [...draft.pictures, { ...picture, section }] })
    },
  }
}

export const noPictures = (): Series['sections'] => ({ desc: [], stylistic: [], view: [], intro: [], cover: [] })

/**
 * The old pictures without the removed ones, then the new ones in the order of their arrival. Refuses to empty a section: two phones
 * may each have removed the pictures that the other one kept.
 */
export function sectionsWith(before: Series['sections'], changes: readonly Draft[]): Series['sections'] {
  const removed = new Set(changes.flatMap((change) => change.removed ?? []))
  const added = changes.flatMap(({ pictures }) => pictures)
  const sections = sectionNames.map((name): [SeriesSection, Picture[]] => {
    const kept = before[name].filter(({ url }) => !removed.has(url))
    const came = added.filter(({ section }) => section === name).map(({ section, ...picture }) => picture)
    if (kept.length + came.length > mostInSection[name])
      throw new Refusal(Answer.notAllowed, `最多 ${mostInSection[name]} 张`)
    if (before[name].length > 0 && kept.length + came.length === 0)
      throw new Refusal(Answer.notAllowed, incompleteSeries(partTitles[name]))
    return [name, [...kept, ...came]]
  })
  return Object.fromEntries(sections) as Series['sections']
}
