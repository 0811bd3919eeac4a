import { expect, it, vi } from 'vitest'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { OrderApi } from './OrderApi'

it('takes an answer without data for an empty list of orders, and no answer for a failure', async () => {
  const get = vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90'))
  const lists = [OrderApi.fetchPlanList, () => OrderApi.fetchOrderList('')]
  const ask = () => Promise.all(lists.map((fetch) => fetch()))
  expect(await ask()).toEqual([[], []])
  get.mockResolvedValue(new ApiResponse('0'))
  expect(await ask()).toEqual([undefined, undefined])
})
