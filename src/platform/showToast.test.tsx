/*
 * Checks that a second toast replaces the first, shows markup as text and leaves the page once its
 * animations end.
 */
import { expect, it } from 'vitest'
import { showToast } from './showToast'

const toasts = () => [...document.querySelectorAll('[role=alert]')]

it('shows the latest message as plain text, and disappears by itself', async () => {
  showToast('发布成功')
  showToast('<b>昵称</b>已被使用', { place: 'top' })
  expect(toasts().map((toast) => toast.textContent)).toEqual(['<b>昵称</b>已被使用'])

  // Finishing the animations spares the wait; `animationend` follows a little later, hence the
  // poll.
  for (const animation of toasts()[0]?.getAnimations() ?? []) animation.finish()
  await expect.poll(toasts).toEqual([])
})
