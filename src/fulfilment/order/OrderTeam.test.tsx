/*
 * Follows one crew list through three versions of an order, to pin where its names come from: the
 * order alone, its group chat, or the staff that the order names.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-react'
import { applyUserSession } from '@/auth/userSession'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { ChatConversation } from '@/models/ChatConversation'
import { OrderDetail } from '@/models/OrderDetail'
import { UserProfile } from '@/models/UserProfile'
import { OrderTeam } from './OrderTeam'

it('reads the crew from the group chat if the order names none', async () => {
  await applyUserSession(UserProfile.of({ username: '301', nickname: '小鱼' }))
  // The chat gives user ids by role. Their names come from the contacts saved below, so 209 turns
  // into 白露.
  const roles = '{role: 201, role3: 209, role7: 301}'
  await ChatContactDao.upsertAll([
    ChatConversation.of({ username: 'g1', user_type: '2', members: '201,209,301', member_roles: roles }),
    ChatConversation.of({ username: '201', nickname: '林见鹿' }),
    ChatConversation.of({ username: '209', nickname: '白露' }),
  ])
  // Without a group, the photographer's name is the order's own, 鹿. With one, it is the contact's,
  // 林见鹿.
  const order = { order_id: '1', camerist_id: '201', nickname: '鹿' }
  const screen = await render(<OrderTeam order={OrderDetail.of(order)} />)
  await expect.element(screen.getByText('摄影师：鹿')).toBeVisible()
  await screen.rerender(<OrderTeam order={OrderDetail.of({ ...order, group_id: 'g1' })} />)
  for (const text of ['摄影师：林见鹿', '化妆师：白露', '后期：无'])
    await expect.element(screen.getByText(text)).toBeVisible()
  await screen.rerender(
    <OrderTeam
      order={OrderDetail.of({ ...order, group_id: 'g1', later_staff: '210', later_staff_nickname: '何川' })}
    />,
  )
  // Once the order names any staff, the chat's roles no longer fill gaps: 化妆师 goes back to 无,
  // although the chat still has 白露.
  for (const text of ['化妆师：无', '后期：何川']) await expect.element(screen.getByText(text)).toBeVisible()
})
