import { openForUser } from '@/auth/requireLogin'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { showToast } from '@/platform/showToast'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { fetchOneCircle } from './circleRequests'

/** Opens the circle that a tag names, to which a guest gets by the login. */
export const openCircle = (tag: string) => openForUser(() => showCircle(tag))

/** Guests see it too: a tag of an article has led them there. */
export const showCircle = (tag: string) =>
  openOnAnswer(
    `circle ${tag}`,
    () => fetchOneCircle(tag),
    (model) => {
      if (model) navigator.push(RouteTable.exploreCircleDetail, { model })
      else showToast('加载失败')
    },
  )
