import { expect, it } from 'vitest'
import { hour } from '../clock.ts'
import { startTestServer } from '../testing.ts'

const mobile = '12000000301'
const byCode = { username: mobile, status: '1' }
const right = { ...byCode, check_code: '123456' }

async function start() {
  const { server, visitor } = await startTestServer()
  const from = async (remoteAddress: string, payload: object) => {
    const reply = await server.http.inject({ method: 'POST', url: '/usr/login/', payload, remoteAddress })
    return reply.json().ret
  }
  const guess = async (address: string, wrong: object) => {
    for (let count = 0; count < 10; count++) await from(address, wrong)
  }
  const ask = () => visitor.post('/usr/send_sms/', { mobile })
  await ask()
  return { server, from, guess, ask }
}

it.each([
  ['passwords', { username: mobile, password: 'wrong' }, { username: mobile, password: 'Quovix2026' }],
  ['codes', { ...byCode, check_code: '000000' }, right],
])('counts wrong %s for who tries them, and leaves the owner her way in', async (_, wrong, known) => {
  const { from, guess } = await start()
  await guess('10.0.0.1', wrong)
  expect(await from('10.0.0.1', known)).toBe('4016')
  expect(await from('10.0.0.2', known)).toBe('90')
})

it('ends the guessing from many addresses, too, until an hour has passed', async () => {
  const { server, from, guess, ask } = await start()
  for (let end = 1; end <= 5; end++) await guess(`10.0.0.${end}`, { ...byCode, check_code: '000000' })
  expect(await from('10.0.0.6', right)).toBe('4016')
  server.clock.advance(hour)
  await ask()
  expect(await from('10.0.0.1', right)).toBe('90')
})

it('sends a phone ten codes an hour for each who asks', async () => {
  const { server, visitor } = await startTestServer()
  const ask = async () => {
    server.clock.advance(hour / 60)
    return (await visitor.post('/usr/send_sms/', { mobile })).ret
  }
  for (let count = 0; count < 10; count++) expect(await ask()).toBe('90')
  expect(await ask()).toBe('4016')
  expect(server.smsCodes.messages).toHaveLength(10)
})
