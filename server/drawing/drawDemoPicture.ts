import { hashOf } from './chance.ts'
import { demoSize } from './demoPicture.ts'
import { drawFace } from './drawFace.ts'
import { drawPhoto } from './drawPhoto.ts'
import { drawTicket } from './drawTicket.ts'
import { type PhotoPlan, planOf } from './photoPlan.ts'

/** Posters, banners and covers. */
const plans: Record<string, PhotoPlan> = {
  'start-1': { plate: 'sea-dusk', figure: 'dress' },
  'start-2': { plate: 'redwood', figure: 'lean' },
  'start-3': { plate: 'wall-red', figure: 'robe' },
  'login-1': { plate: 'sea-blue' },
  'login-2': { plate: 'wheat', figure: 'hat' },
  'login-3': { plate: 'alps-dawn' },
  'banner-1': { plate: 'sea-day', figure: 'stroll' },
  'banner-2': { plate: 'lake-gold', figure: 'sitting-two' },
  'banner-3': { plate: 'alps-dawn' },
  'invite-1': { plate: 'meadow', figure: 'family' },
  'invite-2': { plate: 'camera' },
  'direct-sale': { plate: 'street-night', figure: 'coat' },
}

/** Men among the demo accounts, by the end of their user names. */
const men = ['203', '206', '207', '208', '210', '212', '303', '306', '307']

/** How to make the demo picture of an address; nothing for other addresses. */
export function drawDemoPicture(address: string): (() => Promise<Buffer>) | undefined {
  const [, name, kind, rest = ''] = /^files\/seed\/(([a-z]+)-(\w+))\.jpg$/.exec(address) ?? []
  if (!name) return undefined
  const size = demoSize(`${name}.jpg`)
  if (kind === 'ticket') return drawTicket(name, size)
  // Quiet accounts often have a photo as avatar, and no drawn face.
  const isQuiet = rest.length > 3
  if (kind === 'wechat' || (kind === 'face' && !(isQuiet && hashOf(name) % 3 === 0))) {
    const isMan = isQuiet ? hashOf(name) % 2 === 0 : men.includes(rest)
    return () => drawFace(name, isMan, size.width)
  }
  // A short banner shows the same as the long one.
  const plan = plans[name.replace(/s$/, '')] ?? planOf(/^\d+$/.test(rest) ? Number(rest) : hashOf(name) % 1000)
  return () => drawPhoto(name, plan, size)
}
