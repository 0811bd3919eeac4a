import { openForUser } from '@/auth/requireLogin'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { showToast } from '@/platform/showToast'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { fetchOneCircle } from './circleRequests'

/** Opens the circle that a tag names. */
export const openCircle = (tag: string) =>
  openForUser(() =>
    openOnAnswer(
      `circle ${tag}`,
      () => fetchOneCircle(tag),
      (model) => {
        if (model) navigator.push(RouteTable.exploreCircleDetail, { model })
        else showToast('加载失败')
      },
    ),
  )
