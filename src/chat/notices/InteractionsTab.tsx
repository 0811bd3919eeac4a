/*
 * Describes the three lists of interactions and hands them to `CountTabs`, which draws the tabs,
 * their counts and the pages. Each entry pairs a reader of the table with the item that can show
 * its records, so the two must be changed together. The array lives outside the component, which
 * keeps the readers the same from one render to the next.
 */
import { InteractionNoticeDao } from '@/im/database/InteractionNoticeDao'
import { CommentNotice, type LikeNotice } from '@/im/database/NoticeMessageRecord'
import { type CountedList, CountTabs } from './CountTabs'
import { FollowNoticeItem, InteractionItem, LikeNoticeItem, MentionNoticeItem } from './InteractionItem'

const lists: CountedList[] = [
  {
    title: '获赞',
    kinds: ['like'],
    emptyText: '暂无新增点赞消息~',
    readPage: InteractionNoticeDao.listLikes,
    buildItem: (notice: LikeNotice) => <LikeNoticeItem notice={notice} />,
  },
  {
    title: '新增关注',
    kinds: ['focus'],
    emptyText: '暂无新增关注消息~',
    readPage: InteractionNoticeDao.listFocus,
    buildItem: (notice: LikeNotice) => <FollowNoticeItem notice={notice} />,
  },
  {
    title: '评论和@',
    kinds: ['comment', 'at'],
    emptyText: '暂无评论和@消息~',
    readPage: InteractionNoticeDao.listCommentsAndMentions,
    // Both kinds of record come mixed in one page. The class decides, not the fields: a plain
    // object shaped like a comment would be shown as a mention.
    buildItem: (notice: CommentNotice | LikeNotice) =>
      notice instanceof CommentNotice ? <InteractionItem notice={notice} /> : <MentionNoticeItem notice={notice} />,
  },
]

/** Likes, new followers, comments and mentions. */
export const InteractionsTab = ({ isShown }: { isShown: boolean }) => <CountTabs lists={lists} isShown={isShown} />
