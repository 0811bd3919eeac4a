import { PlainPage } from '@/ui/visual/PlainPage'

/** What a name opens whose page is not built yet. */
export function UnbuiltPage() {
  return (
    <PlainPage title="">
      <p>建设中</p>
    </PlainPage>
  )
}
