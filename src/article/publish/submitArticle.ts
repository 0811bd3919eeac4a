import { isLonger } from '@/agreed/characters'
import { articleTooLong, longest } from '@/agreed/limits'
import { eventBus, WorksChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { ImageFormUploader } from '@/media/upload/ImageFormUploader'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { DraftStore } from '@/storage/DraftStore'
import { photosIn } from '@/storage/draftPhotos'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { LoadState, StatusDialog } from '@/ui/dialogs/StatusDialog'
import type { ArticlePublishBloc } from './ArticlePublishBloc'
import { requestOf } from './articleBody'

/** Sends the photos that the server lacks, then the article. What has arrived is not sent again, also after a reload. */
async function send(bloc: ArticlePublishBloc): Promise<ApiResponse> {
  const { article } = bloc
  const photos = new Map(photosIn(article.blocks).map((photo) => [photo.id, photo]))
  const missing = [...photos.values()].filter((photo) => !article.addressOf(photo))
  const answers = await ImageFormUploader.uploadAll(missing, '/works/article_img/', 'image', undefined, {
    separately: true,
    onAnswer: (photo, { ok, data }) => ok && bloc.hasSent(photo, String(data)),
  })
  // The page was closed meanwhile, so the new addresses were not stored: do not publish the article without its photos.
  if (bloc.isClosed) return ApiResponse.unanswered()
  const failure = answers.find(({ ok }) => !ok)
  if (failure) return failure
  // Write the draft to storage first: after a crash, the same article has to be sent again, with the same photos.
  DraftStore.keep()
  return ApiClient.post('/works/up_article/', requestOf(bloc.article))
}

/** Publishes the article and closes its page. After a failure the writer may try again, and reads why the server has refused it. */
export async function submitArticle(bloc: ArticlePublishBloc) {
  const [, ...texts] = bloc.article.blocks.map(({ text = '' }) => text)
  if (isLonger(texts.join(''), longest.article)) return showToast(articleTooLong)
  const isHere = rememberPlace()
  let answer = ApiResponse.unanswered()
  StatusDialog.show({ text: '发布中...', state: LoadState.loading }, (succeeded) => {
    if (!isHere()) return
    if (succeeded) return navigator.pop()
    const question = ['发送失败，重新发送?', answer.reasonOr('')].filter(Boolean).join('\n')
    ConfirmDialog.show(question, { cancelText: '取消', onConfirm: () => submitArticle(bloc) })
  })
  answer = await send(bloc)
  if (answer.ok) {
    bloc.close()
    eventBus.fire(new WorksChangedEvent())
  }
  StatusDialog.close(
    answer.ok ? { text: '发布成功', state: LoadState.completed } : { text: '发布失败', state: LoadState.failed },
  )
}
