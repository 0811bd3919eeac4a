import { type FieldReader, text } from '@/models/decodeRecord'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'

/** Reads a category's code as its name. Unset for an unknown one, and before the settings have come. */
export const categoryName: FieldReader<string> = (value) => SeriesSettingsCache.answersTo('category')[text(value) ?? '']
