import { Chance } from '../drawing/chance.ts'
import { Ids } from '../store/ids.ts'
import type { Store } from '../store/store.ts'
import { Diary } from './diary.ts'
import type { Garden } from './garden.ts'
import { plantApplications } from './plantApplications.ts'
import { plantComments } from './plantComments.ts'
import { plantDesk } from './plantDesk.ts'
import { plantEntries, plantFormerSeries } from './plantEntries.ts'
import { plantOrders } from './plantOrders.ts'
import { plantPeople } from './plantPeople.ts'
import { plantRelations } from './plantRelations.ts'
import { plantWishes } from './plantWishes.ts'
import type { OrderPlan } from './playOrders.ts'

/**
 * Fills an empty store with the demo data, dated back from `now`; apart from the dates it is always the same. Returns the orders, whose
 * past is still to be played.
 */
export function plantSeeds(store: Store, now: number): OrderPlan[] {
  const garden: Garden = {
    store,
    now,
    ids: new Ids(store),
    chance: new Chance('quovix'),
    diary: new Diary(),
    orders: [],
  }
  plantPeople(garden)
  plantApplications(garden)
  plantEntries(garden)
  plantRelations(garden)
  plantComments(garden)
  plantFormerSeries(garden)
  plantOrders(garden)
  plantWishes(garden)
  plantDesk(garden)
  return garden.orders
}
