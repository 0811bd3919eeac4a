import { existsSync } from 'node:fs'
import { mkdir, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { expect, it, onTestFinished, vi } from 'vitest'
import { roughPlace } from '../map/roughPlace.ts'
import { hashOfToken } from '../people/sessions.ts'
import type { Group } from '../tables/chats.ts'
import type { Article, Work } from '../tables/entries.ts'
import type { Account } from '../tables/people.ts'
import { startTestServer } from '../testing.ts'
import { mendRecords } from './mendRecords.ts'
import { RecordFile } from './RecordFile.ts'

it('migrates records of an earlier version, again after each downgrade, and writes no others', async () => {
  const { server } = await startTestServer()
  const { folder, tables } = server.store
  const work = tables.entries.get('w2001') as Work
  const article = tables.entries.get('a4006') as Article
  const owner = tables.accounts.get('100000301') as Account
  const [picture] = work.pictures
  const exact = '120.0512345,30.2012345'
  const url = 'files/2026/05/left.jpg'
  const file = join(folder, url)
  for (let start = 0; start < 2; start++) {
    await mkdir(dirname(file), { recursive: true })
    await writeFile(file, '')
    tables.entries.put({ ...work, placeAt: exact })
    tables.entries.put({ ...work, id: 'w9', isDeleted: true, pictures: [{ ...picture, url } as Work['pictures'][0]] })
    tables.entries.put({ ...article, id: 'a9', body: '[]', pictures: article.pictures.slice(0, 1) })
    tables.accounts.put({ ...owner, lastAddress: hashOfToken('100000301 127.0.0.1') })
    mendRecords(server)
    expect(tables.entries.get(work.id)).toEqual({ ...work, placeAt: roughPlace(exact) })
    expect([tables.entries.get(article.id), tables.entries.get('a9')]).toMatchObject([article, { pictures: [] }])
    expect(server.accounts.isKnownHere({ address: '127.0.0.1', name: '' }, owner.mobile)).toBe(true)
    await vi.waitFor(() => expect(existsSync(file)).toBe(false))
  }
  await vi.waitFor(() => expect(tables.discardedFiles.size).toBe(0))
  const write = vi.spyOn(RecordFile.prototype, 'write')
  onTestFinished(() => write.mockRestore())
  mendRecords(server)
  expect(write).not.toHaveBeenCalled()
})

it('leaves users in the group of an order whom its photographer knows', async () => {
  const { server } = await startTestServer()
  const { groups } = server.store.tables
  const shoot = groups.all().find(({ orderId }) => orderId !== undefined) as Group
  groups.put({ ...shoot, members: [...shoot.members, '100000302'] })
  mendRecords(server)
  expect(groups.get(shoot.id)).toEqual(shoot)
})

it('lets the server start when the disk is full', async () => {
  const { server } = await startTestServer()
  const { entries } = server.store.tables
  const at = '120.0512345,30.2012345'
  entries.put({ ...(entries.get('w2001') as Work), placeAt: at })
  const faults = vi.spyOn(console, 'error').mockReturnValue()
  const write = vi.spyOn(RecordFile.prototype, 'write').mockImplementation(() => {
    throw new Error('database or disk is full')
  })
  onTestFinished(() => [write, faults].forEach((spy) => void spy.mockRestore()))
  mendRecords(server)
  expect(entries.get('w2001')).toMatchObject({ placeAt: at })
  expect(faults).toHaveBeenCalledOnce()
})
