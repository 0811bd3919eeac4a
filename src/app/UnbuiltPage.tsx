import { PlainPage } from '@/ui/visual/PlainPage'

/** Stands in for a page or a tab that is not built yet. */
export function UnbuiltPage() {
  return (
    <PlainPage title="">
      <p>建设中</p>
    </PlainPage>
  )
}
