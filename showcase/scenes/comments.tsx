/*
 * Shows works, stories and articles in full, together with their comments, replies and the
 * complaint form. The entries come from the shared `entries` samples and are copied with changes
 * where a scene needs more text or fewer pictures. Comments are built by `says`, and replies by
 * `reply` on top of it, so that they all speak to the same work.
 */
import { useRef } from 'react'
import { CommentDetailPage } from '@/article/comments/CommentDetailPage'
import { CommentItemView } from '@/article/comments/CommentItemView'
import { ComplaintPage } from '@/article/comments/ComplaintPage'
import { ContentDetailBloc } from '@/article/comments/ContentDetailBloc'
import { InputTextPage } from '@/article/comments/InputTextPage'
import { OtherWorksStrip } from '@/article/comments/OtherWorksStrip'
import { ArticleDetailScreen } from '@/article/detail/ArticleDetailScreen'
import { WorkStoryDetailBody } from '@/article/detail/WorkStoryDetailBody'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { CommentItem } from '@/models/entries/CommentItem'
import type { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import type { SceneGroup } from '../Scene'
import { States } from '../States'
import { article, picture, story, work } from './entries'

const nothing = () => {}

/**
 * Later spreads win, so `more` can replace any default, the addressee included. The picture
 * follows from the last three digits of the user id: '100000304' gives files/seed/face-304.jpg.
 */
const says = (from_user: string, nickname: string, comment: string, more: Partial<CommentItem> = {}) =>
  CommentItem.of({
    ...{ floor_id: 1, from_user, nickname, comment, photo: `files/seed/face-${from_user.slice(-3)}.jpg` },
    ...{ to_user: work.username, to_user_nickname: work.nickname, tm: '2026-05-03 18:20:11' },
    ...more,
  })

/**
 * Replies come from one author and go to the writer of `thread`, overriding the default addressee.
 * The `sub_floor_id` tells them apart, as the `floor_id` stays 1.
 */
const reply = (sub_floor_id: number, comment: string) =>
  says('100000201', '林见鹿', comment, { sub_floor_id, to_user: '100000301', to_user_nickname: '小鱼' })

/**
 * The like counts of the two comments, 999 and 1234, lie on either side of a thousand.
 */
const short = says('100000304', '唐果', '这个光太舒服了', { like_cnt: 999 })
const long = says(
  '100000305',
  '米粒妈妈和她的大耳朵小狗',
  '去年秋天，我第一次一个人来到这座城市。那天下着小雨，我在湖边走了很久，手机快没电，也没有人可以说话。后来在桥上遇见一位正在拍照的姑娘，她问我要不要也拍一张。',
  { like_cnt: 1234, do_thumb_up: '1' },
)
const thread = says('100000301', '小鱼', '请问是几点拍的呀', {
  sub_floor: [reply(2, '傍晚六点左右，光最软'), reply(3, '带一双好走路的鞋就行'), reply(4, '期待见面')],
})

/**
 * Gives the detail body a scrolling box of its own and hands it the ref to that box.
 */
function Body({ entry }: { entry: WorksItem | StoryItem }) {
  // Null during the first render and filled once React has put the box into the document, so the
  // child can use it in effects and handlers, but not while first rendering.
  const scroller = useRef<HTMLDivElement>(null)
  return (
    <div ref={scroller} style={{ height: '100%', overflow: 'auto' }}>
      <WorkStoryDetailBody entry={entry} scroller={scroller} onShareRebate={nothing} />
    </div>
  )
}

/**
 * Maps user ids to nicknames, for the work and the long article alike.
 */
const friends = { 100000301: '小鱼', 100000304: '唐果' }
/**
 * Takes over the sample article and replaces its body with one of each block: long text, picture,
 * subtitle and short text. The fields after the spread win over those of `article`.
 */
const longArticle = ArticleItem.of({
  ...article,
  at_friend: friends,
  place_name: '杭州市断桥',
  body: [
    { content: `${long.comment}`.repeat(2) },
    { imgs: ['files/seed/photo-012.jpg'] },
    { subtitle: '服装' },
    { content: '不要新衣服，穿你穿过很多次、知道怎么坐下的那件。' },
  ],
})

/**
 * `WorksItem.of` and `ArticleItem.of` are given fresh objects, so a scene's changes do not reach
 * the shared samples.
 */
export const group: SceneGroup = {
  title: '详情与评论',
  scenes: [
    { name: '作品', view: <Body entry={WorksItem.of({ ...work, text: '风从北山街来。', at_friend: friends })} /> },
    { name: '故事', view: <Body entry={story} /> },
    { name: '文章预览', view: <ArticleDetailScreen model={longArticle} /> },
    {
      name: '文章预览，没有照片',
      view: <ArticleDetailScreen model={ArticleItem.of({ ...article, imgs: [], tags: [] })} />,
    },
    {
      name: 'CommentItemView',
      view: (
        <States
          wide
          of={{
            一层: <CommentItemView entry={work} comment={short} onTap={nothing} hasDivider />,
            很长: <CommentItemView entry={work} comment={long} onTap={nothing} hasDivider />,
            有回复: (
              <CommentItemView entry={work} comment={thread} onTap={nothing} onOpenReplies={nothing} hasDivider />
            ),
          }}
        />
      ),
    },
    {
      name: '全部回复',
      view: <CommentDetailPage model={thread} nidModel={work} comment2list_bloc={new ContentDetailBloc(work)} />,
    },
    {
      name: 'OtherWorksStrip',
      view: (
        <OtherWorksStrip
          works={['004', '006', '011'].map((name) =>
            WorksItem.of({ id: name, title: '五月的风', imgs: [picture(`photo-${name}`, 1200, 1440)] }),
          )}
        />
      ),
      height: 180,
    },
    { name: 'InputTextPage', view: <InputTextPage />, height: 300 },
    { name: '投诉', view: <ComplaintPage /> },
  ],
}
