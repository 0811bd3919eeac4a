import { Answer } from '@/agreed/answers'
import { assetsOf } from '@/media/picker/recordsFromAssets'
import { ImageFormUploader } from '@/media/upload/ImageFormUploader'
import type { UploadedImage } from '@/models/UploadedImage'
import { ApiResponse } from '@/net/ApiClient'

/**
 * Sends a request with pictures as proof. The pictures are uploaded first, and the request names those that are still in the form. A retry
 * uploads only the ones that have not arrived.
 */
export class ProofSender {
  /** Id of a picture → its address on the server. */
  private readonly arrived = new Map<string, string>()

  constructor(
    private readonly path: string,
    private readonly order_id: string,
  ) {}

  async send(
    images: readonly UploadedImage[],
    request: (imgs: string[]) => Promise<ApiResponse>,
  ): Promise<ApiResponse> {
    const pictures = assetsOf(images)
    const missing = pictures.filter(({ id }) => !this.arrived.has(id))
    const responses = await ImageFormUploader.uploadEach(missing, this.path, { order_id: this.order_id })
    for (const [place, { id }] of missing.entries()) {
      const answer = responses[place]
      if (answer?.ok) this.arrived.set(id, String(answer.data))
    }
    const failed = responses.find(({ ok }) => !ok)
    if (failed) return new ApiResponse(failed.ret, { errmsg: failed.reasonOr('上传图片失败') })
    const answer = await request(pictures.flatMap(({ id }) => this.arrived.get(id) ?? []))
    // The server may have deleted some of them: the next try uploads all again.
    if (answer.ret === Answer.outdated) this.arrived.clear()
    return answer
  }
}
