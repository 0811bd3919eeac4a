import { longBody } from '../bodies.ts'
import { timeText } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { originOf } from '../pages/originOf.ts'
import { type WechatMessage, wechatPage } from '../pages/wechatPage.ts'
import { readTexts } from '../readTexts.ts'

const mostMessages = 20

/** The address of a file on this server. Pictures at other addresses are left out, so that the page loads nothing from elsewhere. */
const fileForm = /^\/files(\/[\w-]+)+\.\w+$/
const posterForm = /^data:(image\/png|image\/jpeg);base64,([\w+/=]+)$/

interface Poster {
  type: string
  bytes: Buffer
}

function readPoster(image = ''): Poster | undefined {
  const [, type, bytes] = posterForm.exec(image) ?? []
  return type && bytes ? { type, bytes: Buffer.from(bytes, 'base64') } : undefined
}

/** Stand-in for friends at WeChat: a page shows what the app has shared. */
export function wechatMessagesArea({ http, clock }: LocalServer) {
  const messages: (WechatMessage & { poster?: Poster })[] = []
  let count = 0

  http.post('/outside/wechat/share/', { bodyLimit: longBody }, (request) => {
    const body = readTexts(request.body)
    const text = (key: string, longest: number) => (body[key] ?? '').slice(0, longest)
    const file = (body.image_url ?? '').replace(`${originOf(request)}/`, '/')
    const link = text('web_url', 2000)
    const isReadable = ['session', 'timeline'].includes(text('scene', 20)) && (body.image || file || link)
    if (!isReadable) return { errCode: -1 }
    const poster = readPoster(body.image)
    messages.unshift({
      isForAll: body.scene === 'timeline',
      title: text('title', 500),
      description: text('description', 1000),
      link: /^https?:\/\//.test(link) ? link : '',
      picture: poster ? `/outside/wechat/posters/${++count}/` : (fileForm.exec(file)?.[0] ?? ''),
      isPoster: body.image !== undefined,
      sentAt: timeText(clock.now()).slice(5, 16),
      ...(poster && { poster }),
    })
    messages.length = Math.min(messages.length, mostMessages)
    return { errCode: 0 }
  })

  /** Not within the page: it takes a second to write twenty into it, and others would wait. */
  http.get('/outside/wechat/posters/:number/', { config: { isFile: true } }, (request, reply) => {
    const poster = messages.find(({ picture }) => picture === request.url)?.poster
    return poster ? reply.type(poster.type).send(poster.bytes) : reply.code(404).send()
  })

  http.get('/outside/wechat/', (_, reply) => reply.type('text/html; charset=utf-8').send(wechatPage(messages).text))
}
