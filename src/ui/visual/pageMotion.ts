import { PageRouteType } from '@/core/navigator'

/** How a page comes in (and, backwards, leaves), and how it gives way while another comes in above it. */
interface Movement {
  enter: Keyframe[]
  giveWay?: Keyframe[]
}

const at = (x: number, y: number): Keyframe => ({ transform: `translate3d(${x}%, ${y}%, 0)` })
const rest: Keyframe = { transform: 'translate3d(0, 0, 0)' }

const slide = (x: number, y: number): Movement => ({ enter: [at(x, y), rest], giveWay: [rest, at(-x, -y)] })
const slideWithFade = (x: number): Movement => ({
  enter: [
    { ...at(x, 0), opacity: 0 },
    { ...rest, opacity: 1 },
  ],
  giveWay: [rest, at(-x, 0)],
})

const movements: Record<PageRouteType, Movement> = {
  [PageRouteType.fade]: { enter: [{ opacity: 0, visibility: 'hidden' }, { opacity: 1 }] },
  [PageRouteType.rightToLeft]: slide(100, 0),
  [PageRouteType.leftToRight]: slide(-100, 0),
  [PageRouteType.upToDown]: slide(0, -100),
  [PageRouteType.downToUp]: slide(0, 100),
  // Full size at half the time.
  [PageRouteType.scale]: {
    enter: [{ transform: 'scale(0)' }, { transform: 'scale(1)', offset: 0.5 }, { transform: 'scale(1)' }],
  },
  [PageRouteType.rotate]: {
    enter: [
      { transform: 'rotate(0turn) scale(0)', opacity: 0 },
      { transform: 'rotate(1turn) scale(1)', opacity: 1 },
    ],
  },
  [PageRouteType.rightToLeftWithFade]: slideWithFade(100),
  [PageRouteType.leftToRightWithFade]: slideWithFade(-100),
  [PageRouteType.cupertino]: { enter: [at(100, 0), rest], giveWay: [rest, at(-33.3, 0)] },
}

const curve = 'cubic-bezier(0.35, 0.91, 0.33, 0.97)'

export const enterFrames = (transition: PageRouteType) => movements[transition].enter
export const giveWayFrames = (transition: PageRouteType) => movements[transition].giveWay

/** Plays frames on an element, forwards or backwards. Its end state stays until the animation is cancelled. */
export function play(element: HTMLElement, frames: Keyframe[], duration: number, backwards = false): Animation {
  const still = window.matchMedia('(prefers-reduced-motion: reduce)').matches
  return element.animate(frames, {
    duration: still ? 0 : duration,
    easing: curve,
    fill: 'both',
    direction: backwards ? 'reverse' : 'normal',
  })
}
