/*
 * Shows the screens for writing guides, reviews and short posts without a real server or photo
 * library. Sample blocks, place data and an album are prepared at module level, and two wrapper
 * components put their data in place before the real screen renders. Both rely on useState
 * initialisers, which run during the first render, so the order of those calls matters.
 */
import { type ComponentProps, useState } from 'react'
import {
  ArticleEditorItem,
  ArticleInputType,
  ArticlePublishBloc,
  ArticleState,
} from '@/article/publish/ArticlePublishBloc'
import { ArticleEditor } from '@/article/publish/ArticlePublishScreen'
import { EvaluationPublishScreen } from '@/article/publish/EvaluationPublishScreen'
import { SaySomethingPage } from '@/article/publish/SaySomethingPage'
import { useBlocState, useOwned } from '@/core/bloc/useBloc'
import { UploadedImage } from '@/models/UploadedImage'
import { OrderApi } from '@/orders/OrderApi'
import { PublishExtras } from '@/publish/PublishExtras'
import { demoAsset, fillDemoLibrary } from '../fillDemoLibrary'
import type { SceneGroup } from '../Scene'

const { title, subtitle, content, image } = ArticleInputType

const photos = (...places: number[]) => places.map((place) => demoAsset(place, 'image'))

const morning = '夏天的太阳五点就起来了。六点以前桥上没有人，光从保俶塔那边斜着过来，站在桥东头回头看最好。'

/**
 * The id of a block is its position, set after the spread, so the first is 0 and the last is 7.
 * The subtitle without text and the text repeated nine times cover the extremes.
 */
const blocks = [
  { kind: title, text: '西湖边的十个取景地' },
  { kind: subtitle, text: '断桥：清晨六点以前' },
  { kind: content, text: morning },
  { kind: image, photos: photos(3) },
  { kind: content, text: `${morning}\n\n`.repeat(9) },
  { kind: image, photos: photos(5, 6, 7) },
  { kind: subtitle },
  { kind: image, photos: photos(8, 9, 10, 11, 12) },
].map((block, id) => ArticleEditorItem.of({ ...block, id }))

const extras = PublishExtras.of({
  tags: ['西湖', '日系'],
  place_name: '浙江省杭州市西湖区北山街',
  place_lal: '120.1,30.2',
})

/**
 * The library is filled before the bloc is created, and the bloc takes the prepared content before
 * its state is read, so the editor starts with it. A later change of the prop has no effect.
 */
function Article({ begun = {} }: { begun?: Parameters<ArticlePublishBloc['change']>[0] }) {
  useState(() => fillDemoLibrary(60))
  const bloc = useOwned(() => new ArticlePublishBloc())
  useState(() => bloc.change(begun))
  const state = useBlocState(bloc)
  return state instanceof ArticleState && <ArticleEditor bloc={bloc} article={state.article} />
}

/**
 * Seven pictures, photo-3001.jpg to photo-3007.jpg, named "0" to "6".
 */
const album = Array.from({ length: 7 }, (_, place) =>
  UploadedImage.of({ img_url: `files/seed/photo-${3001 + place}.jpg`, name: `${place}` }),
)

/**
 * Replaces the request for refined photos before the screen below can send it. The replacement
 * stays in the shared OrderApi object after the scene is gone.
 */
function Evaluation(props: ComponentProps<typeof EvaluationPublishScreen>) {
  useState(() => Object.assign(OrderApi, { fetchRefinedPhotos: async () => album }))
  return <EvaluationPublishScreen {...props} />
}

export const group: SceneGroup = {
  title: '攻略和评价',
  scenes: [
    { name: '攻略', view: <Article /> },
    { name: '攻略，很长', view: <Article begun={{ blocks, extras }} />, height: 1900 },
    { name: '评价，客户', view: <Evaluation customer orderId="1" imageList={album} />, height: 1100 },
    { name: '评价，摄影师', view: <Evaluation customer={false} orderId="2" /> },
    {
      name: '发布云盘',
      view: <Evaluation customer={false} pageType="guestPiece" orderId="3" tag="西湖" />,
    },
    { name: '说说', view: <SaySomethingPage /> },
  ],
}
