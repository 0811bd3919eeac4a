import { useSubject } from '@/core/useSubject'
import { SeriesSettingsCache } from './SeriesSettingsCache'

/** The series settings. Redraws when the server has sent new ones: at the very first start, a page may open before they come. */
export const useSeriesSettings = () => useSubject(SeriesSettingsCache.received, () => SeriesSettingsCache.settings)
