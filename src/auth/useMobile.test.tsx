/*
 * Mounts the hook twice to show that a number kept in `pageMemory` fills the first page, while
 * `keepMobile` marks that kind of page as used, so the second begins empty.
 */
import { expect, it } from 'vitest'
import { renderHook } from 'vitest-browser-react'
import { RouteTable } from '@/core/RouteTable'
import { pageMemory } from './pageMemory'
import { useMobile } from './useMobile'

const openPage = () => renderHook(() => useMobile(RouteTable.loginMobilePage))

it('restores the number after a reload, but not on a second page of the same kind', async () => {
  pageMemory(`mobile ${RouteTable.loginMobilePage}`).keep('13900000001')
  const { result } = await openPage()
  expect(result.current.mobile).toBe('13900000001')
  result.current.keepMobile()
  expect((await openPage()).result.current.mobile).toBe('')
})
