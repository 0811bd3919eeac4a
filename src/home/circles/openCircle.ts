import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { HomeApi } from '@/home/HomeApi'
import { showToast } from '@/platform/showToast'

/** Opens the circle that a tag names. */
export async function openCircle(tag: string) {
  const model = await new HomeApi().fetchOneCircle(tag)
  if (model) navigator.push(RouteTable.exploreCircleDetail, { model })
  else showToast('加载失败')
}
