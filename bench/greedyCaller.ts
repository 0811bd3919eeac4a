/*
 * One caller who does his worst: a process of its own, started with the server's address and what to ask for. It goes on until it is
 * ended.
 */

/** So many of his requests are under way at any moment. */
const width = 60

const json = (body: string) => ({ method: 'POST', headers: { 'content-type': 'application/json' }, body })
const keys = (count: number) => `{${Array.from({ length: count }, (_, index) => `"key${index}":1`).join()}}`
const nested = '['.repeat(30_000) + ']'.repeat(30_000)
const longBody = `{"image":"${'x'.repeat(1.6e6)}","more":${keys(12_000)}}`
const manyKeys = keys(2500)

const worst: Record<string, (turn: number) => [path: string, request?: RequestInit]> = {
  'lists within lists': () => ['/usr/send_sms/', json(nested)],
  'bodies of many keys': () => ['/usr/send_sms/', json(manyKeys)],
  'the longest bodies': () => ['/outside/wechat/share/', json(longBody)],
  'wrong passwords': (turn) => {
    const username = `12000000${201 + (turn % 12)}`
    return ['/usr/login/', json(JSON.stringify({ username, status: '0', password: `wrong ${turn}` }))]
  },
  'questions for pictures that nobody has seen': (turn) => [`/files/seed/photo-${100 + turn}.jpg`],
}

const [address = '', wish = ''] = process.argv.slice(2)
let turn = 0
for (let index = 0; index < width; index++) ask()

async function ask(): Promise<void> {
  const [path, request] = worst[wish]?.(turn++) ?? ['/']
  await (await fetch(address + path, request)).arrayBuffer()
  return ask()
}
