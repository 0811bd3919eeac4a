import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { inTurn } from './inTurn.ts'

const compressNow = promisify(gzip)
/** A short list does not wait until the longest ones of somebody else are small. */
const twoAtATime = inTurn(2)
const compress = (answer: string) => twoAtATime(() => compressNow(answer))

/** What is shorter fits into one packet anyhow. */
const leastLength = 1400

/** Lists are read over slow lines, and shrink to a sixth. Others are answered meanwhile. */
export async function compressAnswers(request: FastifyRequest, reply: FastifyReply, answer: unknown) {
  const isRead = /\bgzip\b/.test(String(request.headers['accept-encoding'] ?? ''))
  if (typeof answer !== 'string' || answer.length < leastLength || !isRead) return answer
  reply.headers({ 'content-encoding': 'gzip', vary: 'accept-encoding' }).removeHeader('content-length')
  return compress(answer)
}
