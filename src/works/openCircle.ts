import { openForUser } from '@/auth/requireLogin'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { showToast } from '@/platform/showToast'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { fetchOneCircle } from './circleRequests'

/** Opens the circle with the name of a tag. Guests have to log in first. */
export const openCircle = (tag: string) => openForUser(() => showCircle(tag))

/** The same, also for guests: articles are open to them, and so are the circles of an article's tags. */
export const showCircle = (tag: string) =>
  openOnAnswer(
    `circle ${tag}`,
    () => fetchOneCircle(tag),
    (model) => {
      if (model) navigator.push(RouteTable.exploreCircleDetail, { model })
      else showToast('加载失败')
    },
  )
