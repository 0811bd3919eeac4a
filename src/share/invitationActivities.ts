/*
 * Describes the invitation campaigns as data: their texts and steps, and functions that pick the
 * code and the results out of a server reply. The activities read different fields of the same
 * `InvitationReply`, so one reply can serve them all. Results are built by the small helpers as
 * sentences split around the reward, which lets it be shown differently from the rest.
 */
import { campaigns } from '@/agreed/campaigns'
import { AppImages } from '@/ui/AppImages'
import type { InvitationRecord, InvitationReply } from './InvitationReply'

/** The result of an invitation, in three parts: the one in the middle is the reward. */
type Sentence = [before: string, reward?: string, after?: string]

interface InvitationActivity {
  activity_type: string
  tab: string
  headline: string
  offer: [before: string, reward: string, after: string]
  steps: { icon: string; lines: [string, string] }[]
  shareTitle: string
  codeOf: (reply: InvitationReply) => string | undefined
  recordsOf: (reply: InvitationReply) => Sentence[]
}

/**
 * Has no reward part in either case. An attended record gives the amount of the first deal, any
 * other the time of certification.
 */
const tellPhotographer = ({ nickname = '', since = '', attended, order_money = '' }: InvitationRecord): Sentence =>
  attended ? [`${nickname}：完成第一笔交易金额${order_money}`] : [`${nickname}：${since}已认证Quovix全球摄影师。`]

/**
 * With an `order_money` of 1000 and a `share_money` of 30, the parts join to “…金额1000元，奖励30元已到账。”,
 * the middle one being the reward. Before a deal there is a single part.
 */
const tellFriend = (friend: InvitationRecord): Sentence => {
  const { nickname = '', since = '', attended, order_money = '', share_money = '' } = friend
  return attended
    ? [`${nickname}：已交易成功，金额${order_money}元，`, `奖励${share_money}元已到账`, '。']
    : [`${nickname}：${since}已注册Quovix。`]
}

/**
 * The amount comes from the reply, while the reward of 100 is fixed text.
 */
const ownGoal = (money = ''): Sentence => [`摄影师：已完成累计订单金额满${money}元，`, '奖励100元', '。']

/** In the order of their tabs. */
export const invitationActivities: InvitationActivity[] = [
  {
    activity_type: campaigns.photographers,
    tab: '邀请摄影师',
    headline: '邀请摄影师入驻',
    offer: ['得', '100元', '邀请奖励金'],
    steps: [
      { icon: AppImages.inventFriend, lines: ['发送邀请', '给摄影师好友'] },
      { icon: AppImages.inventRegist, lines: ['好友注册', '接单超过1000元'] },
      { icon: AppImages.inventCash, lines: ['100元', '现金奖励'] },
    ],
    shareTitle: '我在Quovix，你来了吗?',
    codeOf: (reply) => reply.my_camerist_code,
    // The user's own goal, once reached, comes before the invited photographers. A missing list
    // counts as empty, so a bare reply gives no sentences.
    recordsOf: ({ camerist_ac_over, money_cnt, camerist_list = [] }) => [
      ...(camerist_ac_over ? [ownGoal(money_cnt)] : []),
      ...camerist_list.map(tellPhotographer),
    ],
  },
  {
    activity_type: campaigns.friends,
    tab: '邀请好友预约',
    headline: '邀请好友预约',
    offer: ['双方各得订单', '3%', '返现'],
    steps: [
      { icon: AppImages.inventFriend, lines: ['发送邀请', '给好友'] },
      { icon: AppImages.inventRegist, lines: ['好友注册', '并预约下单'] },
      { icon: AppImages.inventCash, lines: ['双方各得3%', '现金奖励'] },
    ],
    shareTitle: '我在Quovix预约摄影师，你来了吗?',
    codeOf: (reply) => reply.my_consumer_code,
    recordsOf: ({ consumer_list = [] }) => consumer_list.map(tellFriend),
  },
]
