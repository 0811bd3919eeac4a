/*
 * Runs the manager against a real HTTP server and checks which pictures a view receives, how many
 * requests they cost and what is stored. A test sets `answer`, mostly through `picture`, before it
 * subscribes, because the server calls whichever function is there when a request arrives. Stored
 * records outlast a manager, so a second manager on the same URL starts with empty memory but
 * finds the picture of the first.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { filter, lastValueFrom, map, toArray } from 'rxjs'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { openDatabase } from '@/platform/database'
import { appFiles, cachedImagePath } from '@/platform/files'
import { isCacheFile } from './CacheFileEvent'
import { CacheObjectDao } from './CacheObjectDao'
import { ImageCacheManager } from './ImageCacheManager'

let answer: (request: IncomingMessage, response: ServerResponse) => void
let requests = 0
const server = createServer((request, response) => {
  requests++
  answer(request, response)
})
let url: string
let count = 0

beforeAll(async () => {
  await openDatabase()
  await new Promise<void>((resolve) => server.listen(0, resolve))
})
afterAll(() => server.close())
beforeEach(() => {
  // A new path for each test, as in /0 and /1, keeps the records of earlier tests out of it. The
  // port is known only once the server listens.
  url = `http://localhost:${(server.address() as AddressInfo).port}/${count++}`
  requests = 0
})

const picture = (text: string, headers: Record<string, string> = {}) => {
  answer = (_, response) => response.writeHead(200, { 'content-type': 'image/png', ...headers }).end(text)
}

/** The pictures that a view receives, as texts. A new manager stands for a new start of the app. */
const see = (manager = new ImageCacheManager()) =>
  lastValueFrom(
    manager.fileStream(url).pipe(
      filter(isCacheFile),
      map(({ file }) => file.text()),
      toArray(),
    ),
  ).then((texts) => Promise.all(texts))

const record = () => CacheObjectDao.findByUrl(url)
/**
 * Polls until the record names a file that passes `test`, since a view can have its picture before
 * it is stored. The error only makes `waitFor` try again.
 */
const stored = async (test: (path: string) => boolean = () => true) =>
  vi.waitFor(async () => {
    const path = (await record())?.relativePath
    if (!path || !test(path)) throw new Error('not yet')
    return cachedImagePath(path)
  })

it('asks the server once, however many views and starts there are', async () => {
  picture('one')
  const manager = new ImageCacheManager()
  expect(await Promise.all([see(manager), see(manager)])).toEqual([['one'], ['one']])
  await stored()
  // The manager that loaded the picture answers from memory, without a look at the record. The new
  // manager below has to read the stored file, and still sends no request.
  const query = vi.spyOn(CacheObjectDao, 'findByUrl')
  expect(await see(manager)).toEqual(['one'])
  expect(query).not.toHaveBeenCalled()
  expect(await see()).toEqual(['one'])
  expect(requests).toBe(1)
})

it('keeps a picture that has not changed on the server, and extends its validity', async () => {
  picture('same', { etag: '"1"', 'cache-control': 'no-cache' })
  await see()
  const path = await stored()
  // A request without the stored ETag gets a 500, which would leave the view with one picture
  // instead of two.
  answer = (request, response) =>
    response.writeHead(request.headers['if-none-match'] === '"1"' ? 304 : 500, { 'cache-control': 'max-age=60' }).end()
  // `no-cache` made the stored picture out of date at once, so it is shown first and comes again
  // after the 304.
  expect(await see()).toEqual(['same', 'same'])
  // `max-age=60` sets the end about 60 seconds ahead; asking for more than 50 leaves ten for a
  // slow run.
  await vi.waitFor(async () => expect((await record())?.validTill.getTime()).toBeGreaterThan(Date.now() + 50_000))
  expect(await stored()).toBe(path)
  expect(await see()).toEqual(['same'])
})

it('does not store a picture that is sent with `no-store`', async () => {
  picture('card', { 'cache-control': 'private, no-store' })
  const manager = new ImageCacheManager()
  // One after the other, so the second view cannot join the first download. Two requests show that
  // memory does not keep the picture either.
  expect([await see(manager), await see(manager)]).toEqual([['card'], ['card']])
  expect([requests, await record()]).toEqual([2, undefined])
})

it('replaces a picture by one of another type', async () => {
  picture('old', { 'cache-control': 'no-cache' })
  await see()
  const old = await stored((path) => path.endsWith('.png'))
  picture('new', { 'content-type': 'image/jpeg' })
  expect(await see()).toEqual(['old', 'new'])
  await stored((path) => path.endsWith('.jpg'))
  // The old file may go a little later than the record changes, hence the polling.
  await vi.waitFor(async () => expect(await appFiles.read(old)).toBeUndefined())
  expect(await see()).toEqual(['new'])
})

it('keeps the old picture when the download of the new one breaks off', async () => {
  picture('whole', { 'cache-control': 'no-cache' })
  await see()
  await stored()
  answer = (_, response) => {
    // Four bytes of the promised 100 arrive before the connection is cut, so the download fails.
    response.writeHead(200, { 'content-length': '100' }).write('half')
    setTimeout(() => response.destroy())
  }
  // The stored picture turns the error into a plain completion. The second look shows that the
  // half did not replace it.
  expect(await see()).toEqual(['whole'])
  expect(await see()).toEqual(['whole'])
})

it('fetches a picture again whose file has gone', async () => {
  picture('first')
  await see()
  // Only the file goes; the record still names it.
  await appFiles.remove(await stored())
  picture('second')
  expect(await see()).toEqual(['second'])
})

it('loads a damaged picture again, past the cache of the browser', async () => {
  picture('damaged', { etag: '"1"' })
  const manager = new ImageCacheManager()
  await see(manager)
  await stored()
  // Gives the whole picture only to a request that has no ETag and says `no-cache`. A 304 or the
  // damaged text would show that the discarded file or a cached reply was used again.
  answer = ({ headers }, response) =>
    response
      .writeHead(headers['if-none-match'] ? 304 : 200, { etag: '"1"' })
      .end(headers['cache-control'] === 'no-cache' ? 'whole' : 'damaged')
  manager.discard(url)
  expect(await see(manager)).toEqual(['whole'])
  await vi.waitFor(async () => expect(await see()).toEqual(['whole']))
})

// The columns are status, number of requests before the failure, content type and body. Refusals
// and server errors take four requests, unfit content with status 200 takes two.
it.each([
  ['a refusal', 404, 4, 'text/plain', '404'],
  ['a server error', 503, 4, 'text/plain', '503'],
  ['an empty picture', 200, 2, 'image/png', ''],
  ['a web page instead of a picture', 200, 2, 'text/html', '<p>'],
  ['JSON instead of a picture', 200, 2, 'application/json', '{}'],
])('fails after %s, and can be tried again', async (_, status, attempts, type, body) => {
  answer = (_, response) => response.writeHead(status, { 'content-type': type }).end(body)
  const manager = new ImageCacheManager()
  await expect(see(manager)).rejects.toThrow()
  expect(requests).toBe(attempts)
  // The same manager is used again, so a failure must not be remembered for the URL.
  picture('late')
  expect(await see(manager)).toEqual(['late'])
})

it('cancels a download after its last view has unsubscribed', async () => {
  const brokenOff = new Promise((resolve) => {
    answer = (_, response) => response.writeHead(200, { 'content-length': '100' }).on('close', resolve).write('half')
  })
  const view = new ImageCacheManager().picture(url).subscribe()
  // Unsubscribing before the request has arrived could leave nothing to break off, and `close`
  // would not come.
  await vi.waitUntil(() => requests === 1)
  view.unsubscribe()
  // There is no expectation: if the connection stays open, the test runs into its time limit.
  await brokenOff
})
