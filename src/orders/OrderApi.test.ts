/*
 * Pins the difference that callers of the list requests rely on: an answer without a list reads as
 * empty, no answer as undefined.
 */
import { expect, it, vi } from 'vitest'
import { Answer } from '@/agreed/answers'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { OrderApi } from './OrderApi'

it.each([
  ['an answer without data', new ApiResponse('90'), []],
  ['a code alone', new ApiResponse(Answer.notAllowed), []],
  ['no answer', new ApiResponse('0'), undefined],
])('reads %s as no orders and photos, or as a failure', async (_, answer, list) => {
  vi.spyOn(ApiClient, 'get').mockResolvedValue(answer)
  // Taken off the object, so these functions must work without `this`.
  const { fetchPlanList, fetchPendingRefines, fetchRefinedPhotos, fetchOrderVideos } = OrderApi
  const lists = [fetchPlanList, fetchPendingRefines, fetchRefinedPhotos, fetchOrderVideos]
  for (const fetch of lists) expect(await fetch('1')).toEqual(list)
})
