import { createReadStream, existsSync, statSync } from 'node:fs'
import { extname, join, normalize, resolve, sep } from 'node:path'
import { pipeline } from 'node:stream'
import { createGzip } from 'node:zlib'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { fileTag } from '../files/fileTag.ts'
import { serverPaths } from '../serverPaths.ts'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
  '.wav': 'audio/wav',
}

/**
 * Serves the built app, on all paths that are not the server's. Unknown paths get its start page. But a missing file gets 404, or the
 * browser would read a page as a script.
 */
export function serveAppPages(http: FastifyInstance, folder: string) {
  const root = resolve(folder)
  http.setNotFoundHandler((request, reply) => {
    const path = decodeURIComponent(request.url.split('?')[0] ?? '/')
    if (request.method !== 'GET' || serverPaths.some((prefix) => path.startsWith(prefix))) return notFound(reply)
    const file = resolve(root, `.${normalize(`/${path}`)}`)
    if (!file.startsWith(root + sep) && file !== root) return notFound(reply)
    if (existsSync(file) && statSync(file).isFile()) return send(request, reply, file)
    if (extname(path) !== '') return notFound(reply)
    return send(request, reply, join(root, 'index.html'))
  })
}

function notFound(reply: FastifyReply) {
  return reply.code(404).type('text/plain; charset=utf-8').send('404')
}

/**
 * How long browsers may cache a file. Names of built files change with their content. Icons are shown from the cache at once, and renewed
 * in the background.
 */
function lifeOf(file: string) {
  if (file.includes(`${sep}bundle${sep}`)) return 'max-age=31536000, immutable'
  return file.includes(`${sep}assets${sep}`) ? 'max-age=60, stale-while-revalidate=31536000' : 'no-cache'
}

/** The build has compressed all texts by Brotli. Browsers accept that only over https, and at `localhost`. */
function encodingFor(request: FastifyRequest, file: string) {
  const accepted = String(request.headers['accept-encoding'] ?? '').split(/[\s,;]+/)
  return existsSync(`${file}.br`) ? ['br', 'gzip'].find((encoding) => accepted.includes(encoding)) : undefined
}

function send(request: FastifyRequest, reply: FastifyReply, file: string) {
  const encoding = encodingFor(request, file)
  const sent = encoding === 'br' ? `${file}.br` : file
  const etag = fileTag(statSync(sent))
  reply.headers({ etag, 'cache-control': lifeOf(file) })
  if (request.headers['if-none-match'] === etag) return reply.code(304).send()
  if (encoding) reply.header('content-encoding', encoding)
  reply.type(types[extname(file)] ?? 'application/octet-stream')
  const content = createReadStream(sent)
  // Unlike `pipe`, it closes the file when the browser goes away.
  return reply.send(encoding === 'gzip' ? pipeline(content, createGzip(), () => {}) : content)
}
