/*
 * A caller that tries to overload the server (denial of service). It runs as a process of its own, started with the server's address
 * and the kind of requests, until it is killed.
 */

/** Requests that are under way at the same time. */
const width = 60

const json = (body: string) => ({ method: 'POST', headers: { 'content-type': 'application/json' }, body })
const keys = (count: number) => `{${Array.from({ length: count }, (_, index) => `"key${index}":1`).join()}}`
const nested = '['.repeat(30_000) + ']'.repeat(30_000)
const longBody = `{"image":"${'x'.repeat(1.6e6)}","more":${keys(12_000)}}`
const manyKeys = keys(2500)

const form = {
  method: 'POST',
  headers: { 'content-type': 'application/x-www-form-urlencoded' },
  body: Array.from({ length: 200_000 }, (_, index) => `key${index}`).join('&'),
}

const worst: Record<string, (turn: number) => [path: string, request?: RequestInit]> = {
  'lists within lists': () => ['/usr/send_sms/', json(nested)],
  'bodies of many keys': () => ['/usr/send_sms/', json(manyKeys)],
  'the longest bodies': () => ['/outside/wechat/share/', json(longBody)],
  'forms of many keys': () => ['/outside/wechat/share/', form],
  'questions for whole lists': () => ['/main/recommend/'],
  'wrong passwords': (turn) => {
    const username = `12000000${201 + (turn % 12)}`
    return ['/usr/login/', json(JSON.stringify({ username, status: '0', password: `wrong ${turn}` }))]
  },
  'questions for pictures that nobody has seen': (turn) => [`/files/seed/photo-${100 + turn}.jpg`],
}

const [address = '', wish = ''] = process.argv.slice(2)
let turn = 0
if (wish === 'messages to a group of five hundred') writeToAll()
else for (let index = 0; index < width; index++) ask()

async function ask(): Promise<void> {
  const [path, request] = worst[wish]?.(turn++) ?? ['/']
  await (await fetch(address + path, request)).arrayBuffer()
  return ask()
}

/** Sends messages by the chat socket, as fast as it takes them. */
async function writeToAll() {
  const login = { username: '12000000303', status: '0', password: 'Quovix2026' }
  const cookies = (await fetch(`${address}/usr/login/`, json(JSON.stringify(login)))).headers.getSetCookie().join()
  const [, username] = /username=(\d+)/.exec(cookies) ?? []
  const [, token] = /Token=(\w+)/.exec(cookies) ?? []
  const { WebSocket } = await import('ws' as string)
  const socket = new WebSocket(`${address.replace('http', 'ws')}/ws/chat/${username}/?Token=${token}`)
  await new Promise((resolve) => socket.once('open', resolve))
  const send = (frame: object) => socket.send(JSON.stringify({ msgid: String(Date.now() * 1000 + turn++), ...frame }))
  send({ cmd: 'addg', gname: '五百人', members: Array.from({ length: 499 }, (_, index) => String(100500000 + index)) })
  const group = await new Promise<string>((resolve) => {
    socket.on('message', (data: Buffer) => {
      const { ctrl, gid } = JSON.parse(String(data))
      if (ctrl === 'addg') resolve(gid)
    })
  })
  setInterval(() => {
    for (let count = 0; count < 100 && socket.bufferedAmount < 1e6; count++)
      send({ cmd: 'group', to: group, msgtype: '1', data: '有人吗？' })
  }, 1)
}
