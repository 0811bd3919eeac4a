/*
 * Builds the assets, then runs the server in a child process and Vite in this one, each told the
 * other's address through the environment.
 */
import { spawn } from 'node:child_process'
import { createServer } from 'vite'
import { contentPolicy } from '../server/contentPolicy.ts'
import { buildAssets } from './buildAssets.ts'

/** Pages and server reload by themselves; both answer on the one address that Vite prints. */
const port = Number(process.env.PORT ?? 8080)
const serverPort = port + 1

await buildAssets()
const server = spawn(process.execPath, ['--import', 'tsx', '--watch-path=server', 'server/start.ts'], {
  env: { ...process.env, PORT: String(serverPort), APP_ADDRESS: `http://localhost:${port}` },
  stdio: ['ignore', 'inherit', 'inherit'],
})
process.on('exit', () => server.kill())

process.env.LOCAL_SERVER = `http://localhost:${serverPort}`
/**
 * With strictPort, a taken 8080 is an error; otherwise Vite would try 8081, the server's port.
 */
const pages = await createServer({ server: { port, strictPort: true, host: true, headers: contentPolicy } })
await pages.listen()
pages.printUrls()
