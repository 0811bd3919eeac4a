import type { FastifyReply, FastifyRequest } from 'fastify'
import { expect, it } from 'vitest'
import { Call } from './call.ts'
import { pageOf } from './paging.ts'

const list = Array.from({ length: 250 }, (_, index) => index)

it.each([
  ['0', '20', 0, 20],
  ['20', '40', 20, 40],
  ['21', '40', 20, 40],
  ['0', '19', 0, 20],
  ['20', '39', 20, 40],
  ['20', '20', 20, 40],
  ['40', '50', 40, 50],
  ['0', '100', 0, 100],
  ['0', '250', 0, 100],
  ['-5', '20', 0, 20],
  ['240', '260', 240, 250],
  ['300', '320', 300, 300],
  [undefined, undefined, 0, 250],
])('gives the window %s to %s', (begin, end, first, last) => {
  const params = { range_begin: begin, range_end: end }
  const call = new Call({} as FastifyRequest, {} as FastifyReply, params, undefined)
  expect(pageOf(call, list)).toEqual(list.slice(first, last))
  expect(call.answerKeys).toEqual({ has_more: last < list.length ? '1' : '0' })
})

it('begins one entry early when the client asks for an overlap', () => {
  const params = { range_begin: '21', range_end: '40', overlap: '1' }
  const call = new Call({} as FastifyRequest, {} as FastifyReply, params, undefined)
  expect(pageOf(call, list)).toEqual(list.slice(19, 40))
  expect(call.answerKeys).toMatchObject({ overlap: '1' })
})
