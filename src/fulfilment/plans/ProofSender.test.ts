/*
 * Runs one ProofSender through three sends in a row and reads what was uploaded and named from the
 * last recorded call of each mock. The sends must stay in this order, since each depends on the
 * addresses that the sender kept from those before.
 */
import { expect, it, vi } from 'vitest'
import { Answer } from '@/agreed/answers'
import { ImageFormUploader } from '@/media/upload/ImageFormUploader'
import { photo } from '@/media/upload/startTestQueue'
import { UploadedImage } from '@/models/UploadedImage'
import { ApiResponse } from '@/net/ApiClient'
import { ProofSender } from './ProofSender'

it('names only the pictures that are still in the form, and uploads again only what the server may lack', async () => {
  const images = ['a', 'b', 'c'].map((name) => UploadedImage.of({ pickedAsset: photo(name) }))
  const upload = vi.spyOn(ImageFormUploader, 'uploadEach')
  upload.mockImplementation(async (pictures) =>
    pictures.map(({ id }) => new ApiResponse(Answer.done, { data: `files/${id}` })),
  )
  const sent = () => upload.mock.lastCall?.[0].map(({ id }) => id).join('')
  const proofs = new ProofSender('/orders/appeal_img/', 'o1')
  const request = vi.fn(async (_imgs: string[]) => ApiResponse.unanswered())
  await proofs.send(images.slice(0, 2), request)
  expect([sent(), request.mock.lastCall]).toEqual(['ab', [['files/a', 'files/b']]])
  request.mockResolvedValue(new ApiResponse(Answer.outdated))
  // Picture a has left the form and b has arrived already, so only c goes up, while the request
  // names b and c.
  await proofs.send(images.slice(1), request)
  expect([sent(), request.mock.lastCall]).toEqual(['c', [['files/b', 'files/c']]])
  // The outdated answer emptied the sender's memory, so b goes up a second time.
  await proofs.send(images.slice(1), request)
  expect(sent()).toBe('bc')
})
