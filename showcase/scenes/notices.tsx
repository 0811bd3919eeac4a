/*
 * Fills the rows and cards of the message tabs with sample notices: conversations, likes,
 * mentions, follows, comments and order notices. Small base objects hold the common fields, and
 * each case spreads one of them and changes what it wants to show. The data is fixed and apart
 * from empty tap handlers the scenes pass no callbacks.
 */
import { ConversationListItem } from '@/chat/notices/ConversationsTab'
import { FollowNoticeItem, InteractionItem, LikeNoticeItem, MentionNoticeItem } from '@/chat/notices/InteractionItem'
import { OfficialNoticeItem, OrderNoticeCard } from '@/chat/notices/OrderNoticeCard'
import type { ConversationEntry } from '@/im/database/chatQueries'
import { CommentNotice, LikeNotice, OfficialNotice, SystemNotice } from '@/im/database/NoticeMessageRecord'
import { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage, SendStatus } from '@/models/ChatMessage'
import type { SceneGroup } from '../Scene'

const longName = '米粒妈妈和她的大耳朵小狗'
const longTitle = '把二十六岁、一整个夏天的蝉鸣和那条总也走不完的北山街，都留在西湖边的这组胶片里'
const tm = '2026-06-15 14:32:07'
/**
 * A sender with a short name and a photo. It also carries the time, so the notices built from it
 * share one.
 */
const candy = { from_username: '100000304', from_nickname: '唐果', from_photo: 'files/seed/face-304.jpg', tm }
/**
 * The undefined photo must follow the spread, where it replaces the one from above. This gives a
 * sender with a long name and no picture.
 */
const rice = { ...candy, from_nickname: longName, from_photo: undefined }

/**
 * The defaults stand before the spreads, so a case can replace them, and an explicit undefined
 * takes the default photo away. The count is 0 unless given.
 */
const chat = (contact: Partial<ChatConversation>, message: Partial<ChatMessage>, count = 0): ConversationEntry => ({
  contact: ChatConversation.of({ photo_url: 'files/seed/face-201.jpg', ...contact }),
  message: ChatMessage.of({ send_tm: '14:32:07', ...message }),
  count,
})

/**
 * Covers a pinned chat, a count of three digits next to long texts, a contact with a real_name in
 * place of a nickname, a refused message, and a contact with neither photo nor time.
 */
const chats = [
  chat({ nickname: '林见鹿', isTop: 1 }, { data: '周六还有档期吗？', send_tm: '06-12' }, 3),
  chat({ nickname: longName }, { data: longTitle }, 120),
  chat({ real_name: '唐果、阿澄、陆星河' }, { data: '唐果：[图片]' }),
  chat({ nickname: '白露' }, { data: '到了吗', sendStatu: SendStatus.refused }),
  chat({ nickname: '何川', photo_url: undefined }, { send_tm: '' }),
]

/**
 * The same like on four values of nid_type. That value is also the React key of the row, so it
 * must not repeat in the list.
 */
const likes = ['1', '5', '9', '7'].map((nid_type) => LikeNotice.of({ ...candy, nid_type, title: '五月的风' }))
/**
 * The part that both comment notices share: to whom it is addressed, and the first comment. The
 * second notice adds comment2.
 */
const ofMine = { to_username: '100000301', to_nickname: '小鱼', nid_type: '1', comment1: '这个光绝了，是几点拍的？' }

/**
 * Cases with readflag 1 stand beside ones without it, so both looks can be compared. The follow
 * notices differ in nid_type, '0' and '1', besides the sender. The official notices are built from
 * their type alone, so whatever text they show does not come from here.
 */
export const group: SceneGroup = {
  title: '消息',
  scenes: [
    {
      name: 'ConversationListItem',
      height: 350,
      view: chats.map((entry) => <ConversationListItem key={entry.message.data} {...entry} onTap={() => {}} />),
    },
    {
      name: 'InteractionItem',
      height: 790,
      view: (
        <>
          {likes.map((notice) => (
            <LikeNoticeItem key={notice.nid_type} notice={notice} />
          ))}
          <LikeNoticeItem notice={LikeNotice.of({ ...rice, nid_type: '4', title: longTitle, readflag: 1 })} />
          <MentionNoticeItem notice={LikeNotice.of({ ...candy, nid_type: '2', title: '周末的西湖' })} />
          <FollowNoticeItem notice={LikeNotice.of({ ...rice, nid_type: '0' })} />
          <FollowNoticeItem notice={LikeNotice.of({ ...candy, nid_type: '1' })} />
          <InteractionItem notice={CommentNotice.of({ ...candy, ...ofMine })} />
          <InteractionItem notice={CommentNotice.of({ ...rice, ...ofMine, comment2: longTitle, readflag: 1 })} />
        </>
      ),
    },
    {
      name: 'OrderNoticeCard',
      height: 400,
      view: (
        <>
          <OrderNoticeCard
            notice={SystemNotice.of({
              type: '8',
              content: 'Dear 小鱼，订单 [五月的风] 请点击进入选片吧!',
              send_tm: tm,
            })}
          />
          <OrderNoticeCard
            notice={SystemNotice.of({
              type: '11',
              content: longTitle,
              img: candy.from_photo,
              send_tm: tm,
              readflag: 1,
            })}
          />
          {['1', '2', '3'].map((type) => (
            <OfficialNoticeItem key={type} notice={OfficialNotice.fromJson({ type })} />
          ))}
        </>
      ),
    },
  ],
}
