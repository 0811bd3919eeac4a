/*
 * Follows a conversation between a customer and a photographer, from a forwarded series to a voice
 * message, a team for the shoot, a search in old messages and the order itself. The two users have
 * separate contexts, and both chats stay open while they talk, so that each message has to arrive
 * in the other's page. The server is asked for an order that already has a group, since the steps
 * with the team need one. The customer's chat is left open from its first use until the last step.
 */
import { chromiumArguments, chromiumPath } from '../scripts/chromium.ts'
import { expect, isOpen, logIn, openShootDay, sendLogin, speak, test, topPage, voicePatience } from './journey.ts'

const series = '/?u=100000301&c=100000201&t=5&d=s1007'

// Chromium gets a made-up microphone and grants access to it without asking, so a voice message
// can be recorded on a machine without one. The usual arguments have to be repeated, because this
// list replaces them.
test.use({
  permissions: ['microphone'],
  launchOptions: {
    executablePath: chromiumPath(),
    args: [...chromiumArguments, '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  },
})

test('a forwarded series begins a chat, which leads to the team, to older messages and to the order', async ({
  page,
  server,
  browser,
}) => {
  await page.goto(series)
  await sendLogin(page)
  await isOpen(page, '/seriesDetailPage')
  await topPage(page).getByRole('button', { name: '分享' }).click()
  await page.getByRole('button', { name: '站内好友' }).click()
  await isOpen(page, '/homeShareChaterSelectPage')
  await topPage(page).getByRole('button', { name: '林见鹿' }).first().click()
  await isOpen(page, '/chatPage')
  const card = { name: /来自浙江省/ }
  // Older cards may be in the chat, so the last one counts. A chat has to open at its end:
  // toBeVisible would also accept a card outside the screen.
  await expect(topPage(page).getByRole('button', card).last()).toBeInViewport()

  const photographer = await browser.newPage()
  await photographer.goto('/')
  await logIn(photographer, '12000000201')
  await photographer.getByRole('button', { name: '消息', exact: true }).click()
  // The entry shows the kind of the latest message, so [图文] means that the card has arrived.
  const talk = photographer.getByRole('button', { name: /^小鱼\s*\[图文\]/ })
  await talk.click()
  await isOpen(photographer, '/chatPage')
  await expect(topPage(photographer).getByRole('button', card).last()).toBeInViewport()
  await speak(photographer)
  // The length of the recording varies, so any number of seconds is accepted.
  await expect(topPage(page).getByRole('button', { name: /^语音\d+秒/ })).toBeVisible({ timeout: voicePatience })
  await photographer.goBack()

  // ofOrder gives nothing for an order without a group, so find skips it.
  const order = server.relations.ordersAsCustomer('100000301').find(({ id }) => server.groups.ofOrder(id))
  if (!order) throw new Error('No order has a group')
  await openShootDay(photographer, order)
  const shoot = photographer.getByRole('article').filter({ hasText: '小鱼', visible: true })
  await shoot.getByRole('button', { name: '安排团队' }).click()
  await shoot.getByRole('button', { name: '后期' }).click()
  await isOpen(photographer, '/cameramanFriendPage')
  await topPage(photographer).getByRole('button', { name: '何川' }).click()
  await expect(shoot.getByRole('button', { name: '何川' })).toBeVisible()
  // toMatchObject compares these two roles and leaves the others open.
  expect(server.groups.ofOrder(order.id)?.roles).toMatchObject({ role3: '100000209', role4: '100000210' })

  await photographer.getByRole('button', { name: '消息', exact: true }).click()
  await photographer.getByRole('button', { name: '搜索', exact: true }).click()
  // The word occurs in one message of this chat. The first result counts the matches per chat, the
  // second lists the messages.
  await topPage(photographer).getByPlaceholder('搜索').fill('米色')
  await topPage(photographer)
    .getByRole('button', { name: /小鱼.*1条相关聊天记录/ })
    .click()
  await topPage(photographer)
    .getByRole('button', { name: /米色针织衫/ })
    .click()
  await isOpen(photographer, '/chatPage')
  // The chat must open at the message found and not at its end, hence the check of the viewport.
  await expect(topPage(photographer).getByText('白裙子和米色针织衫')).toBeInViewport()
  await photographer.close()

  await topPage(page)
    .getByRole('button', { name: /订单编号/ })
    .last()
    .click()
  await isOpen(page, '/customerPlanDetailPage')
})
