import { PlainPage } from '@/ui/visual/PlainPage'

export function MainTabPage() {
  return <PlainPage title="Quovix" />
}
