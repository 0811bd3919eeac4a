import { expect, it } from 'vitest'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { articleParts } from './articleParts'

it('knows the size of pictures that the body tells as records, and of those that it names by their address', () => {
  const body = JSON.stringify([{ imgs: [{ img_url: 'a', width: '4', height: 3 }] }, { imgs: ['b', 7] }])
  const article = ArticleItem.fromJson({ body, imgs: [{ img_url: 'b', width: 5, height: 6 }] })
  expect(articleParts(article).pictures).toMatchObject([
    { img_url: 'a', width: 4 },
    { img_url: 'b', width: 5 },
  ])
})
