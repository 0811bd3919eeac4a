import { Chance } from '../drawing/chance.ts'
import { Ids } from '../store/ids.ts'
import type { Store } from '../store/store.ts'
import { plantDeletedSeries, plantEntries } from './plantEntries.ts'
import { plantOrders } from './plantOrders.ts'
import { plantPeople } from './plantPeople.ts'
import { plantRelations } from './plantRelations.ts'

/** Fills an empty store with the demo data, dated back from `now`; apart from the dates it is always the same. */
export function plantSeeds(store: Store, now: number) {
  const garden = { store, now, ids: new Ids(store), chance: new Chance('quovix') }
  plantPeople(garden)
  plantEntries(garden)
  plantRelations(garden)
  plantDeletedSeries(garden)
  plantOrders(garden)
}
