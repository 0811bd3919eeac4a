import { type FieldReader, text } from '@/models/decodeRecord'
import { PreferencesStore } from '@/storage/PreferencesStore'

/** Reads a category's code as its name. Unset for an unknown one, and before the settings have come. */
export const categoryName: FieldReader<string> = (value) => {
  const code = text(value)
  const [categories] = PreferencesStore.getJsonList('configure_status') ?? []
  const { keys = [], values = [] } = (categories ?? {}) as { keys?: string[]; values?: string[] }
  return values[keys.indexOf(code ?? '')]
}
