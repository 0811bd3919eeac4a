import { navigator } from '@/core/navigator'
import { oneAtATime } from '@/core/oneAtATime'
import { RouteTable } from '@/core/RouteTable'
import { HomeApi } from '@/home/HomeApi'
import { showToast } from '@/platform/showToast'

const run = oneAtATime()

/** Opens the circle that a tag names. */
export const openCircle = (tag: string) =>
  run(async () => {
    const model = await new HomeApi().fetchOneCircle(tag)
    if (model) navigator.push(RouteTable.exploreCircleDetail, { model })
    else showToast('加载失败')
  })
