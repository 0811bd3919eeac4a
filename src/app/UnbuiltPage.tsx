import { AppImages } from '@/ui/AppImages'
import { PlainPage } from '@/ui/visual/PlainPage'

/** Stands in for a page or a tab that is not built yet. */
export function UnbuiltPage() {
  return (
    <PlainPage title="">
      <img src={AppImages.quovixnestLogo} alt="" />
      <p>建设中</p>
    </PlainPage>
  )
}
