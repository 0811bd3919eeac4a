import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { startTestServer } from '../testing.ts'
import { readNickname } from './nickname.ts'

it('refuses nicknames that look like the service or its staff, and accepts others', async () => {
  const { server, signIn } = await startTestServer()
  const refused = [
    ...[
      '官方客服',
      '小鱼客服',
      '官 方',
      '官·方',
      '⽅圆官⽅',
      'Quovix小助手',
      'Ｑｕｏｖｉｘ',
      'Quov\u200bix',
      'Qu\u043evix',
      'QU0VlX',
      'Qu\u03c3\u028bix',
      'Quoviix',
      'Qu\ua4f3vix',
      'Quov丨x',
      '客丨服',
      '系统通知中心',
      '平台管理员',
      '系統管理員',
      '管理员 01',
      '工作人员小李',
    ],
    ...['\u200b\u2060', '\u3164', '\u2800', '\u0301'],
  ]
  expect(refused.filter((name) => readNickname(server, name) !== undefined)).toEqual([])
  const usual = [
    ...[
      '上官方明',
      '极客服饰',
      '極客服飾',
      '图书管理员小王',
      '丨小鱼丨',
      '小鱼🐟',
      '👨‍👩‍👧',
      '🏴󠁧󠁢󠁥󠁮󠁧󠁿',
      'Zoë O’Neill',
      'ئالىم·ئابلەت',
      '阿依古丽·买买提',
      'Оксана',
      '。。。',
      '葛󠄀城',
    ],
  ]
  expect(usual.map((name) => readNickname(server, name))).toEqual(usual)
  // This character reverses the text behind it.
  expect(readNickname(server, '小\u202e鱼')).toBe('小鱼')

  const fish = await signIn('100000301')
  const rename = async (nickname: string) => (await fish.post('/usr/identify/', { status: '0', nickname })).ret
  const { accounts } = server.store.tables
  const account = accounts.get('100000201')
  if (account) accounts.put({ ...account, isStaff: true })
  expect([await rename('官方客服'), await rename('林见鹿'), await rename('小小鱼')]).toEqual([
    Answer.notAllowed,
    Answer.notAllowed,
    Answer.done,
  ])

  // A user who leaves the staff loses such a nickname.
  const staff = await signIn('100000120')
  const employ = (agree: string) => staff.post('/main/add_official_staff/', { username: '100000301', agree })
  await employ('1')
  expect(await rename('官方小鱼')).toBe('90')
  await employ('0')
  expect(accounts.get('100000301')?.nickname).toBe('用户0301')
})
