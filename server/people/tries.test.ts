import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { hour } from '../clock.ts'
import { startTestServer } from '../testing.ts'
import { Tries } from './tries.ts'

const mobile = '12000000301'
const byCode = { username: mobile, status: '1' }
const right = { ...byCode, check_code: '123456' }

async function start() {
  const { server, visitor } = await startTestServer()
  /** `phone`: '1.2' is the second device behind the first IP address. */
  const from = async (phone: string, payload: object, url = '/usr/login/') => {
    const [end, name] = phone.split('.')
    const sender = { remoteAddress: `10.0.0.${end}`, headers: { 'user-agent': name } }
    const reply = await server.http.inject({ method: 'POST', url, payload, ...sender })
    return reply.json().ret
  }
  const guess = async (phone: string, wrong: object) => {
    for (let count = 0; count < 10; count++) await from(phone, wrong)
  }
  const ask = () => visitor.post('/usr/send_sms/', { mobile })
  await ask()
  return { server, from, guess, ask }
}

it.each([
  ['passwords', { username: mobile, password: 'wrong' }, { username: mobile, password: 'Quovix2026' }],
  ['codes', { ...byCode, check_code: '000000' }, right],
])('blocks a caller after too many wrong %s, but not the owner of the account', async (_, wrong, known) => {
  const { from, guess, ask } = await start()
  await guess('1.1', wrong)
  expect(await from('1.1', known)).toBe(Answer.tooManyTries)
  expect(await from('1.2', known)).toBe('90')
  await ask()
  await guess('1.3', wrong)
  expect(await from('1.4', known)).toBe(Answer.tooManyTries)
  expect(await from('2.1', known)).toBe('90')
})

it('blocks guesses from many addresses, too, until an hour has passed', async () => {
  const { server, from, guess, ask } = await start()
  for (const end of [1, 2, 3, 4, 5]) {
    for (const name of [1, 2]) await guess(`${end}.${name}`, { ...byCode, check_code: '000000' })
  }
  expect(await from('6.1', right)).toBe(Answer.tooManyTries)
  server.clock.advance(hour)
  await ask()
  expect(await from('1.1', right)).toBe('90')
})

it('blocks guesses at one account after the other, but not the many logins of a school with one address', async () => {
  const { server } = await startTestServer()
  const tries = new Tries(server, 10, hour, 200)
  const by = { address: '10.0.0.1', name: 'phone' }
  const tryAll = (count: number, isRight: boolean) => {
    const numbers = Array.from({ length: count }, (_, index) => String(index))
    return numbers.filter((number) => {
      const isAdmitted = tries.admit(by, number)
      if (isRight) tries.forgive(by, number)
      return isAdmitted
    }).length
  }
  expect(tryAll(1000, true)).toBe(1000)
  expect(tryAll(1000, false)).toBe(200)
  expect(tries.admit({ ...by, address: '10.0.0.2' }, '0')).toBe(true)
  server.clock.advance(hour)
  expect(tries.admit(by, '0')).toBe(true)
})

it('lets users in at home while a neighbour behind the same address guesses at every account', async () => {
  const { from } = await start()
  const login = { username: mobile, password: 'Quovix2026' }
  expect(await from('1.1', login)).toBe('90')
  const numbers = Array.from({ length: 201 }, (_, index) => String(13000000000 + index))
  for (const username of numbers) await from('1.2', { username, password: 'wrong' })
  expect(await from('1.1', login)).toBe('90')
  // The other account has never been used from this address.
  expect(await from('1.1', { username: '12000000201', password: 'Quovix2026' })).toBe(Answer.tooManyTries)
})

it('sends codes to users at home while a neighbour behind the same address asks for thousands', async () => {
  const { from } = await start()
  expect(await from('1.1', right)).toBe('90')
  const send = (number: string) => from('1.2', { mobile: number }, '/usr/send_sms/')
  for (let count = 0; count < 3000; count++) await send(String(13000000000 + count))
  expect(await send('13100000000')).toBe(Answer.tooManyTries)
  expect(await send(mobile)).toBe('90')
  expect(await from('1.1', right)).toBe('90')
})

it('sends five codes an hour to a phone, and more if they are used', async () => {
  const { server, visitor } = await startTestServer()
  const ask = async () => {
    server.clock.advance(hour / 60)
    return (await visitor.post('/usr/send_sms/', { mobile })).ret
  }
  for (let count = 0; count < 4; count++) expect(await ask()).toBe('90')
  await visitor.post('/usr/login/', right)
  await visitor.post('/usr/logout/')
  for (let count = 0; count < 5; count++) expect(await ask()).toBe('90')
  expect(await ask()).toBe(Answer.tooManyTries)
  expect(server.smsCodes.messages).toHaveLength(9)
})
