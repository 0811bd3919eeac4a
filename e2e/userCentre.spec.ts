import type { Page } from '@playwright/test'
import { expect, fillIn, isOpen, logIn, password, pickPhotos, tap, test, topPage } from './journey.ts'

const newPassword = 'Herbst2026'
const fish = '100000301'

const openOwnPage = (page: Page) =>
  page.getByRole('navigation').getByRole('button', { name: '我的', exact: true }).click()

/** Chooses an entry in the menu of the user's own page. */
async function choose(page: Page, entry: string) {
  await tap(page, '菜单')
  await page.getByRole('button', { name: entry }).click()
}

async function goBack(page: Page) {
  await page.goBack()
  await expect(page.locator('[data-route]')).toHaveCount(1)
}

test('a customer finds and changes their own data, and leaves nothing for the next account', async ({
  page,
  server,
}) => {
  const { accounts } = server.store.tables
  await page.goto('/')
  await logIn(page)
  await openOwnPage(page)

  await choose(page, '我的预约')
  await isOpen(page, '/customerPlanListPage')
  await goBack(page)
  await choose(page, '精修影集')
  await isOpen(page, '/videoStoryPage')
  await goBack(page)
  await topPage(page).getByRole('tab', { name: '心愿' }).click()
  await topPage(page).getByRole('button', { name: '龙井茶田亲子日' }).click()
  await isOpen(page, '/seriesDetailPage')
  await goBack(page)
  await topPage(page).getByRole('tab', { name: '赞过' }).click()
  await topPage(page).getByRole('button', { name: '湖边的第三把椅子' }).first().click()
  await isOpen(page, '/homeWorkStoryCommentDetailPage')
  await goBack(page)

  const before = accounts.get(fish)
  await tap(page, '编辑个人资料')
  await fillIn(page, { 请输入昵称: '大鱼' })
  await pickPhotos(page, '修改头像', ['face'])
  await tap(page, '保存')
  await expect(page.getByRole('alert')).toHaveText('个人资料提交成功')
  await expect(topPage(page).getByRole('heading', { name: /^大鱼/ })).toBeVisible()
  expect(accounts.get(fish)).toMatchObject({ nickname: '大鱼', mobile: before?.mobile, wechat: before?.wechat })
  expect(accounts.get(fish)?.photo).not.toBe(before?.photo)

  await tap(page, '系统设置')
  await tap(page, '账号安全')
  await tap(page, /^修改密码/)
  await fillIn(page, { 请输入旧密码: password, 请输入新密码: newPassword, 请再次输入新密码: newPassword })
  await tap(page, '确认修改')
  await expect(page.getByRole('heading', { name: '快捷登录' })).toBeVisible()
  await tap(page, '账号密码登录')
  await fillIn(page, { 输入手机号: '12000000301', 输入密码: newPassword })
  await tap(page, '确认登录')
  await page.getByRole('navigation').waitFor()

  // An unfinished form, and a network that fails during the logout.
  await openOwnPage(page)
  await tap(page, '编辑个人资料')
  await fillIn(page, { 请输入昵称: '小小鱼' })
  await page.route('**/usr/identify/', (route) => route.abort())
  await tap(page, '保存')
  await expect(page.getByRole('alert')).toHaveText('个人资料提交失败,请重试')
  await page.route('**/usr/logout/', () => {})
  await tap(page, '系统设置')
  await tap(page, '退出登录')
  await page.getByRole('button', { name: '确定退出' }).click()
  await expect(page.getByRole('heading', { name: '快捷登录' })).toBeVisible()
  await page.unrouteAll()

  await logIn(page, '12000000201')
  await openOwnPage(page)
  const tabs = topPage(page).getByRole('tab').filter({ visible: true })
  await expect(tabs).toHaveText(['作品', '预约', '赞过'])
  await tap(page, '切换模式')
  await expect(tabs).toHaveText(['故事', '心愿', '赞过'])
  await tabs.nth(1).click()
  await expect(topPage(page).getByText('您的心愿单空空如也~')).toBeVisible()
  await tap(page, '切换模式')
  await expect(tabs).toHaveText(['作品', '预约', '赞过'])
  await tap(page, '编辑个人资料')
  await expect(topPage(page).getByPlaceholder('请输入昵称')).toHaveValue('林见鹿')
  await page.reload()
  await expect(page.getByRole('navigation')).toBeVisible()
  expect(accounts.get(fish)?.nickname).toBe('大鱼')
})
