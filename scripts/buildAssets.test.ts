import { existsSync } from 'node:fs'
import { expect, it } from 'vitest'
import { AppImages } from '@/ui/AppImages'
import { buildAssets } from './buildAssets'

it('makes a file for every picture that screens name', async () => {
  await buildAssets()
  expect(Object.values(AppImages).filter((path) => !existsSync(`public${path}`))).toEqual([])
})
