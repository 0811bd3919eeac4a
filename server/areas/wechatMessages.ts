import { longBody } from '../bodies.ts'
import { timeText } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { originOf } from '../pages/originOf.ts'
import { type WechatMessage, wechatPage } from '../pages/wechatPage.ts'
import { readTexts } from '../readTexts.ts'

const mostMessages = 20

/** An embedded poster, or a file of this server. Others are dropped, so that the page loads nothing from elsewhere. */
const pictureForm = /^(data:image\/(png|jpeg);base64,[\w+/=]+|\/files(\/[\w-]+)+\.\w+)$/

/** Stand-in for friends at WeChat: a page shows what the app has shared. */
export function wechatMessagesArea({ http, clock }: LocalServer) {
  const messages: WechatMessage[] = []

  http.post('/outside/wechat/share/', { bodyLimit: longBody }, (request) => {
    const body = readTexts(request.body)
    const text = (key: string, longest: number) => (body[key] ?? '').slice(0, longest)
    const picture = body.image ?? (body.image_url ?? '').replace(`${originOf(request)}/`, '/')
    const link = text('web_url', 2000)
    const isReadable = ['session', 'timeline'].includes(text('scene', 20)) && (picture || link)
    if (!isReadable) return { errCode: -1 }
    messages.unshift({
      isForAll: body.scene === 'timeline',
      title: text('title', 500),
      description: text('description', 1000),
      link: /^https?:\/\//.test(link) ? link : '',
      picture: pictureForm.test(picture) ? picture : '',
      isPoster: body.image !== undefined,
      sentAt: timeText(clock.now()).slice(5, 16),
    })
    messages.length = Math.min(messages.length, mostMessages)
    return { errCode: 0 }
  })

  http.get('/outside/wechat/', (_, reply) => reply.type('text/html; charset=utf-8').send(wechatPage(messages).text))
}
