import { eventBus, OrderTabEvent } from '@/core/eventBus'
import { MainTab, showTab } from '@/models/mainTabs'
import { PreferencesStore } from '@/storage/PreferencesStore'

/** The tab to begin with, for the case that the view is still to be made. */
export const firstOrderTab = 'planIndex'

/** Leads a photographer to the fourth main tab: 0 to his shoots, 1 to the photos on their way to his customers. */
export function openOrderTab(index: number) {
  PreferencesStore.putInt(firstOrderTab, index)
  eventBus.fire(new OrderTabEvent(index))
  showTab(MainTab.orders)
}
