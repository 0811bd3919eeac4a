import { once } from 'node:events'
import { createServer as createProbe } from 'node:net'
import { SqliteError } from 'libsql'
import { createServer } from './createServer.ts'
import { openForPhones } from './line/openForPhones.ts'
import { serveAppPages } from './pages/appPages.ts'
import { FolderError } from './store/openFolder.ts'

const port = Number(process.env.PORT ?? 8080)
// Check the port before the folder. After a second start by mistake both are taken, and the message about the port is clearer.
const probe = createProbe().listen(port, '0.0.0.0')
await once(probe, 'listening').catch((error) => {
  if (error.code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken, perhaps by an earlier start.
For a second server set another port and another folder: PORT=${port + 100} QUOVIX_DATA=data-${port + 100}`)
  process.exit(1)
})
await new Promise((resolve) => probe.close(resolve))

// One request that fails late must not end the server for all.
process.on('unhandledRejection', (error) => console.error(error))

const folder = process.env.QUOVIX_DATA ?? 'data'
const server = await createServer({ folder }).catch((error) => {
  if (error instanceof FolderError) console.error(error.message)
  // For example, on a full disk.
  else if (error instanceof SqliteError) console.error(`In ${folder} nothing can be written: ${error.message}`)
  else throw error
  process.exit(1)
})
serveAppPages(server.http, 'dist')
const listening = await server.listen(port)
/** Set by the development server, through which the app is opened then. */
const address = process.env.APP_ADDRESS ?? listening
/** Phones open the built app only: this server does not have the pages of the development server. */
const phones = process.env.APP_ADDRESS ? '' : await openForPhones(server.http.server, folder, port + 1)

console.log(`
  Quovix   ${address}
${phones}
  Demo accounts, password Quovix2026
    12000000301   小鱼，customer
    12000000201   林见鹿，photographer
    12000000120   官方客服，staff

  A shared link   ${address}/web/share/?u=100000301&c=100000201&t=5&d=s1007
  To a deleted series   ${address}/web/share/?u=100000301&c=100000201&t=5&d=s1041
  The web login   ${address}/w/login/
`)

let isEnding = false
for (const signal of ['SIGINT', 'SIGTERM']) {
  process.on(signal, async () => {
    // Ctrl+C arrives twice: from the terminal, and from `npm start`.
    if (isEnding) return
    isEnding = true
    await server.close()
    process.exit(0)
  })
}
