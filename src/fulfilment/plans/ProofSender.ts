import { Answer } from '@/agreed/answers'
import { assetsOf } from '@/media/picker/recordsFromAssets'
import { ImageFormUploader } from '@/media/upload/ImageFormUploader'
import type { UploadedImage } from '@/models/UploadedImage'
import { ApiResponse } from '@/net/ApiClient'

/**
 * Sends a request with the pictures that prove what it says. These go first, and the request names them: others may have been taken out
 * of its form since they arrived. Another try sends only those that did not.
 */
export class ProofSender {
  /** Their addresses on the server, by the pictures' ids. */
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
    // The server may not have them all any more.
    if (answer.ret === Answer.outdated) this.arrived.clear()
    return answer
  }
}
