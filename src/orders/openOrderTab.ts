import { eventBus, OrderTabEvent } from '@/core/eventBus'
import { MainTab, showTab } from '@/models/mainTabs'
import { PreferencesStore } from '@/storage/PreferencesStore'

/** Preference with the tab to begin with: the view may not exist yet, and then misses the event. */
export const firstOrderTab = 'planIndex'

/** Opens the photographer's fourth main tab: 0 is the schedule, 1 the orders whose photos are being delivered. */
export function openOrderTab(index: number) {
  PreferencesStore.putInt(firstOrderTab, index)
  eventBus.fire(new OrderTabEvent(index))
  showTab(MainTab.orders)
}
