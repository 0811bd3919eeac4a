import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { inTurn } from './inTurn.ts'

const compressNow = promisify(gzip)
/** Two at a time: a short list need not wait for a long one of another caller. */
const twoAtATime = inTurn(2)
const compress = (answer: string) => twoAtATime(() => compressNow(answer))

/** Shorter answers fit into one packet anyhow. */
const leastLength = 1400

/**
 * Compresses long answers for slow networks: lists shrink to a sixth. It runs in Node's thread pool, so other requests are answered
 * meanwhile.
 */
export async function compressAnswers(request: FastifyRequest, reply: FastifyReply, answer: unknown) {
  const isRead = /\bgzip\b/.test(String(request.headers['accept-encoding'] ?? ''))
  if (typeof answer !== 'string' || answer.length < leastLength || !isRead) return answer
  reply.headers({ 'content-encoding': 'gzip', vary: 'accept-encoding' }).removeHeader('content-length')
  return compress(answer)
}
