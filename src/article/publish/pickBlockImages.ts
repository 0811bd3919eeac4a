import { pickImages } from '@/media/picker/pickImages'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { ArticleInputType, type ArticlePublishBloc } from './ArticlePublishBloc'

const mostPhotos = 9

/** Picks photos for the group at this place or just below it. Where there is none, a new one begins. */
export async function pickBlockImages(bloc: ArticlePublishBloc, place: number) {
  closeKeyboard()
  const near = bloc.article.blocks.slice(place, place + 2)
  const group = near.find(({ kind }) => kind === ArticleInputType.image)
  const photos = await pickImages(mostPhotos, { picked: group?.photos })
  if (!photos) return
  if (group) bloc.edit(group, { photos })
  else if (photos.length > 0) bloc.insert(place + 1, { kind: ArticleInputType.image, photos })
}
