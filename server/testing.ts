import { cp, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { onTestFinished } from 'vitest'
import { createServer } from './createServer.ts'
import type { LocalServer } from './LocalServer.ts'

export interface Reply {
  ret: string
  errmsg?: string
  // biome-ignore lint/suspicious/noExplicitAny: tests look into records of every kind
  data?: any
  [key: string]: unknown
}

interface TestServer {
  server: LocalServer
  address: string
  visitor: Visitor
  /** Signs in a user on another phone. */
  signIn: (username: string) => Promise<Visitor>
}

/** Starts a server for one test, on a free port and with the demo data. It closes after the test. */
export async function startTestServer(): Promise<TestServer> {
  const folder = await mkdtemp(join(tmpdir(), 'quovix-'))
  const demoData = process.env.QUOVIX_DEMO_DATA
  if (demoData) await cp(demoData, folder, { recursive: true })
  const server = await createServer({ folder })
  const address = await server.listen(0)
  onTestFinished(async () => {
    await server.close()
    await rm(folder, { recursive: true, force: true })
  })
  const signIn = async (username: string) => {
    const visitor = new Visitor(address)
    await visitor.login(username)
    return visitor
  }
  return { server, address, visitor: new Visitor(address), signIn }
}

/** A browser with its cookies. */
export class Visitor {
  private readonly cookies = new Map<string, string>()

  constructor(readonly address: string) {}

  get cookie() {
    return [...this.cookies].map(([name, value]) => `${name}=${value}`).join('; ')
  }

  set cookie(text: string) {
    this.cookies.clear()
    for (const pair of text.split('; ')) this.cookies.set(...(pair.split('=') as [string, string]))
  }

  async fetch(path: string, init: RequestInit = {}): Promise<Response> {
    const response = await fetch(this.address + path, { ...init, headers: { cookie: this.cookie, ...init.headers } })
    for (const cookie of response.headers.getSetCookie()) {
      const [, name = '', value = ''] = /^(\w+)=([^;]*)/.exec(cookie) ?? []
      if (value) this.cookies.set(name, value)
      else this.cookies.delete(name)
    }
    return response
  }

  async get(path: string, query: Record<string, string> = {}): Promise<Reply> {
    return (await this.fetch(`${path}?${new URLSearchParams(query)}`)).json() as Promise<Reply>
  }

  post(path: string, body: object = {}): Promise<Reply> {
    return this.send('POST', path, body)
  }

  async send(method: 'POST' | 'PUT' | 'DELETE', path: string, body: object): Promise<Reply> {
    const headers = { 'content-type': 'application/json' }
    return (await this.fetch(path, { method, headers, body: JSON.stringify(body) })).json() as Promise<Reply>
  }

  /** Signs in one of the demo accounts. */
  login(username: string, password = 'Quovix2026'): Promise<Reply> {
    return this.post('/usr/login/', { username: `12000000${username.slice(-3)}`, status: '0', password })
  }
}
