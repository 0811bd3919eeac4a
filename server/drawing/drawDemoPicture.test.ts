import sharp from 'sharp'
import { expect, it } from 'vitest'
import { demoSize } from './demoPicture.ts'
import { drawDemoPicture } from './drawDemoPicture.ts'

// One of each way to draw: a face, a photo as face, figures on dry and wet ground and in grass, old photographs, a strip.
const names = 'face-201 face-500003 photo-003 photo-004 photo-009 photo-001 start-1 banner-2s ticket-1'.split(' ')

it('draws pictures of every kind in the size that lists tell', async () => {
  for (const name of names) {
    const drawn = await drawDemoPicture(`files/seed/${name}.jpg`)?.()
    const { width, height, format } = await sharp(drawn).metadata()
    expect({ name, width, height, format }).toEqual({ name, ...demoSize(`${name}.jpg`), format: 'jpeg' })
  }
})
