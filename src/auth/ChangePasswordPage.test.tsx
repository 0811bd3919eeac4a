/*
 * Fills in the password page as a user would and checks what it sends. Valid input must lead to
 * one request and the end of the session; invalid input must lead to a toast and no request.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { ChangePasswordPage } from './ChangePasswordPage'
import { endUserSession } from './userSession'

vi.mock('@/net/ApiClient', { spy: true })
vi.mock('./userSession', { spy: true })

// The reset also clears the calls recorded by earlier tests, which the counts below rely on. It
// removes the answers as well, so they are set anew afterwards.
beforeEach(() => {
  vi.mocked(endUserSession).mockReset().mockResolvedValue()
  vi.mocked(ApiClient.post).mockReset().mockResolvedValue(new ApiResponse('90'))
})

/**
 * Keys are the placeholders by which the fields are found, values what is typed into them.
 */
const first = { 请输入新密码: 'Neu12345', 请再次输入新密码: 'Neu12345' }

it.each([
  ['0', '设置密码', first, ['/usr/set_password//', { password: 'Neu12345', password2: 'Neu12345' }]],
  [
    '1',
    '确认修改',
    { 请输入旧密码: 'alt', ...first },
    ['/usr/change_password/', { old_password: 'alt', new_password1: 'Neu12345', new_password2: 'Neu12345' }],
  ],
])('an account with hpd "%s" gets a new password and has to log in again', async (hpd, button, texts, request) => {
  AppGlobals.currentUser = UserProfile.of({ username: '1', hpd })
  await render(<ChangePasswordPage title="密码" />)
  for (const [hint, text] of Object.entries(texts)) await page.getByPlaceholder(hint).fill(text)
  await page.getByRole('button', { name: button }).click()
  // The session ends some time after the click, so the test polls for it before it looks at the
  // requests.
  await expect.poll(() => vi.mocked(endUserSession).mock.calls).toHaveLength(1)
  // Compares only path and parameters, whatever else `post` was given.
  expect(vi.mocked(ApiClient.post).mock.calls.map(([path, params]) => [path, params])).toEqual([request])
})

// The first pair differs only in the case of one letter. The second pair matches but lacks a
// capital, so only the rule for passwords can stop it.
it.each([
  ['Neu12345', 'neu12345', '密码输入不一致'],
  ['neu12345', 'neu12345', '密码必须8-20字符,至少包含大写与小写字母以及数字'],
])('sends nothing for "%s" and "%s"', async (password, repeated, toast) => {
  await render(<ChangePasswordPage title="密码" />)
  await page.getByPlaceholder('请输入新密码').fill(password)
  await page.getByPlaceholder('请再次输入新密码').fill(repeated)
  await page.getByRole('button', { name: '确认修改' }).click()
  await expect.element(page.getByRole('alert')).toHaveTextContent(toast)
  expect(ApiClient.post).not.toHaveBeenCalled()
})
