/*
 * Feeds `articleParts` a body with mixed entries: the width given as text comes out as the number
 * 4, and the 7, neither record nor address, yields no picture.
 */
import { expect, it } from 'vitest'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { articleParts } from './articleParts'

it('reads the size of a picture from its record in the body, or from `imgs` if the body has only its address', () => {
  const body = JSON.stringify([{ imgs: [{ img_url: 'a', width: '4', height: 3 }] }, { imgs: ['b', 7] }])
  const article = ArticleItem.fromJson({ body, imgs: [{ img_url: 'b', width: 5, height: 6 }] })
  expect(articleParts(article).pictures).toMatchObject([
    { img_url: 'a', width: 4 },
    { img_url: 'b', width: 5 },
  ])
})
