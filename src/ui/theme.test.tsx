import { expect, it } from 'vitest'

it('keeps ground and text of the app when the library’s own sheet comes after it', async () => {
  const look = () => {
    const [ground, text] = [getComputedStyle(document.documentElement), getComputedStyle(document.body)]
    return [ground.backgroundColor, text.color, text.fontSize, text.fontFamily]
  }
  const own = look()
  await import('antd-mobile/es/global/global.css')
  expect(look()).toEqual(own)
})
