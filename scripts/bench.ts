import { benchAlbums } from '../bench/albums.ts'
import { benchBooking } from '../bench/booking.ts'
import { benchCallers } from '../bench/callers.ts'
import { benchChats } from '../bench/chats.ts'
import { benchEntries } from '../bench/entries.ts'
import type { Figure } from '../bench/Figure.ts'
import { benchHomeFeed } from '../bench/homeFeed.ts'
import { benchLayoutShift } from '../bench/layoutShift.ts'
import { benchMaps } from '../bench/maps.ts'
import { benchMessaging } from '../bench/messaging.ts'
import { benchOrders } from '../bench/orders.ts'
import { benchPhotographers } from '../bench/photographers.ts'
import { benchPosters } from '../bench/posters.ts'
import { benchRecords } from '../bench/records.ts'
import { benchSchedule } from '../bench/schedule.ts'
import { benchSearch } from '../bench/search.ts'
import { benchSeries } from '../bench/series.ts'
import { benchSize } from '../bench/size.ts'
import { benchSlowPhone } from '../bench/slowPhone.ts'
import { benchStore } from '../bench/store.ts'
import { benchUploads } from '../bench/uploads.ts'
import { benchUserCentre } from '../bench/userCentre.ts'
import { benchViews } from '../bench/views.ts'
import { benchWords } from '../bench/words.ts'
import { benchWriteSeries } from '../bench/writeSeries.ts'
import { build } from './build.ts'

await build()
const all = [
  benchSlowPhone,
  benchRecords,
  benchStore,
  benchCallers,
  benchOrders,
  benchBooking,
  benchSchedule,
  benchSearch,
  benchSize,
  benchWords,
  benchViews,
  benchLayoutShift,
  benchHomeFeed,
  benchEntries,
  benchSeries,
  benchWriteSeries,
  benchMaps,
  benchMessaging,
  benchChats,
  benchUploads,
  benchAlbums,
  benchPhotographers,
  benchPosters,
  benchUserCentre,
]
// `npm run bench chats maps` measures these alone.
const wanted = process.argv.slice(2).map((area) => `bench${area}`.toLowerCase())
// Ignore promises that a failed measurement leaves behind. Its own error is logged below.
process.on('unhandledRejection', () => {})
let isOver = false
for (const measure of all) {
  if (wanted.length > 0 && !wanted.includes(measure.name.toLowerCase())) continue
  try {
    const figures: Figure[] = await measure()
    for (const { name, value, limit, unit } of figures) {
      const isGood = value <= limit
      isOver ||= !isGood
      console.log(`${isGood ? '✓' : '✗'} ${name}: ${Number(value.toFixed(2))} ${unit} (at most ${limit})`)
    }
  } catch (error) {
    // Go on with the other measurements.
    isOver = true
    console.log(`✗ ${measure.name}:`, error)
  }
}
process.exit(isOver ? 1 : 0)
