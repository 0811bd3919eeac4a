import { expect, it } from 'vitest'
import { makeWebm } from './webm.ts'

it('tells in its index where each frame begins', () => {
  const frames = [Buffer.alloc(300), Buffer.alloc(70_000), Buffer.alloc(5)]
  const clip = makeWebm({ frames, width: 16, height: 16, pace: 80 })
  const segment = clip.indexOf(Buffer.from('18538067', 'hex')) + 12
  // The position in each point of the index: its id, a length of eight bytes, four bytes.
  const mark = Buffer.from('f10100000000000004', 'hex')
  const found: number[] = []
  for (let at = clip.indexOf(mark); at >= 0; at = clip.indexOf(mark, at + 1)) {
    found.push(clip.readUInt32BE(segment + clip.readUInt32BE(at + mark.length)))
  }
  expect(found).toEqual(frames.map(() => 0x1f43b675))
})
