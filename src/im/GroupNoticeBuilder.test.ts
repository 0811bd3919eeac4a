/*
 * Checks the wording of group notices from a table of changes, with the user sometimes as the one
 * who acts, sometimes as the one added or removed, and sometimes as neither.
 */
import { beforeEach, expect, it } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { UserProfile } from '@/models/UserProfile'
import { type GroupChange, GroupNoticeBuilder } from './GroupNoticeBuilder'

const person = (nickname: string) => ChatConversation.of({ username: nickname, nickname })
const [me, ann, bo, cy] = ['me', 'Ann', 'Bo', 'Cy'].map(person) as [ChatConversation, ...ChatConversation[]]
const weekend = ChatConversation.of({ username: 'g1', nickname: '周末' })
const nameless = ChatConversation.of({ username: 'g1' })

beforeEach(() => {
  // Makes `me` the own record, which the lines call 你 instead of a quoted nickname.
  AppGlobals.currentUser = UserProfile.of({ username: 'me' })
})

// Each list holds the operator, the member, then all members of the group. In the first row Ann
// invites and only she and the user are members, so no names are left and the ending with the
// other participants is dropped.
it.each<[GroupChange['operation'], ChatConversation, (ChatConversation | undefined)[], string]>([
  ['create', weekend, [ann, undefined, ann, me], '"Ann"邀请你加入了《周末》群聊'],
  ['create', weekend, [ann, undefined, ann, me, bo, cy], '"Ann"邀请你加入了《周末》群聊，群聊参与人还有：Bo、Cy'],
  ['create', nameless, [me, undefined, me, bo, cy], '你邀请Bo、Cy加入了群聊'],
  ['add', weekend, [ann, me, ann, me, bo], '"Ann"邀请你加入了群聊，群聊参与人还有：Bo'],
  ['add', weekend, [me, bo, me, bo], '你邀请"Bo"加入了群聊'],
  ['del', weekend, [ann, me, ann], '"Ann"将你移出了群聊'],
  ['del', weekend, [me, bo, me], '你将"Bo"移出了群聊'],
])('writes the line for %s', (operation, group, [operator, member, ...members], text) => {
  const change = { operation, group, operator, member, members: members as ChatConversation[] }
  expect(GroupNoticeBuilder.build(change, '1', '2026-06-15 14:32:07')).toMatchObject({ data: text, to: 'g1' })
})
