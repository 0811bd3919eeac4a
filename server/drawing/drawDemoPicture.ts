import sharp from 'sharp'
import { demoSize } from './demoPicture.ts'

/** How to make the demo picture of an address; nothing for other addresses. */
export function drawDemoPicture(address: string): (() => Promise<Buffer>) | undefined {
  const [, name] = /^files\/seed\/([a-z]+-\w+\.jpg)$/.exec(address) ?? []
  if (!name) return undefined
  const { width, height } = demoSize(name)
  return () =>
    sharp({ create: { width, height, channels: 3, background: '#b9aedb' } })
      .jpeg()
      .toBuffer()
}
