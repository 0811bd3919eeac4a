import { PageStack } from '@/ui/visual/AppPageRoute'

/** The root of all views. */
export function AppProviders() {
  return <PageStack />
}
