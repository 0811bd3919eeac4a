import { assetsOf } from '@/media/picker/recordsFromAssets'
import { ImageFormUploader } from '@/media/upload/ImageFormUploader'
import type { UploadedImage } from '@/models/UploadedImage'
import { ApiResponse } from '@/net/ApiClient'

/** Sends a request with the pictures that prove what it says. These go first; another try sends only those that did not arrive. */
export class ProofSender {
  private readonly arrived = new Set<string>()

  constructor(
    private readonly path: string,
    private readonly order_id: string,
  ) {}

  async send(images: readonly UploadedImage[], request: () => Promise<ApiResponse>): Promise<ApiResponse> {
    const missing = assetsOf(images).filter(({ id }) => !this.arrived.has(id))
    const responses = await ImageFormUploader.uploadEach(missing, this.path, { order_id: this.order_id })
    for (const [place, { id }] of missing.entries()) if (responses[place]?.ok) this.arrived.add(id)
    const failed = responses.find(({ ok }) => !ok)
    return failed ? new ApiResponse(failed.ret, {}, failed.reasonOr('上传图片失败')) : request()
  }
}
