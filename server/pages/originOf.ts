import type { FastifyRequest } from 'fastify'

/** The server's address as the caller wrote it: a phone in the home network does not know "localhost". */
export const originOf = (request: FastifyRequest) => `${request.protocol}://${request.host}`
