/*
 * Takes a customer through the application to become a photographer: a draft that survives a
 * reload, a failed upload, a refusal with a reason, a second application and the approval. The
 * applicant and the staff work in separate pages, and the test switches between them. What arrived
 * is read from the applications table, where the first letters of the picture names show which
 * photos were sent and in what order. Each application must be decided before the next can be
 * sent.
 */
import type { Page } from '@playwright/test'
import { Refusal } from '../server/call.ts'
import { Answer } from '../src/agreed/answers.ts'
import { expect, logIn, openStaffTools, pickPhotos, tap, test, topPage } from './journey.ts'

/**
 * One letter stands for one photo, and is also the first letter of its file name, by which the
 * server's copy is compared.
 */
const works = ['a', 'b', 'c', 'd', 'e']

/**
 * Fills the form except for the works, which the tests add themselves. The address, birthday and
 * gender dialogs are confirmed with the value they open with.
 */
const fillIn = async (page: Page) => {
  await topPage(page).getByLabel('姓名').fill('于小鱼')
  await topPage(page).getByLabel('电子邮箱').fill('fish@quovix.club')
  await tap(page, '常住地址')
  await page.getByRole('button', { name: '确定' }).click()
  for (const particular of ['生日', '性别']) {
    // The button's name starts with the label and may go on with the chosen value, so the pattern
    // is tied to the beginning only.
    await topPage(page)
      .getByRole('button', { name: new RegExp(`^${particular}`) })
      .click()
    // The last dialog may still be closing.
    await page
      .getByRole('dialog', { name: `请选择${particular}` })
      .getByRole('button', { name: '确定' })
      .click()
  }
  // The same photo may be used for both sides.
  for (const side of ['身份证正面', '身份证背面']) await pickPhotos(page, side, ['F'])
  // The preview of the second side shows that the picture has been taken in. A reload before that
  // could lose it.
  await expect(topPage(page).getByRole('button', { name: '身份证背面' }).locator('img')).toBeVisible()
}

const openForm = async (page: Page) => {
  await page.getByRole('navigation').getByRole('button', { name: '我的' }).click()
  await tap(page, '认证摄影师')
}

test('a customer applies, is refused, applies again and becomes a photographer', async ({ page, browser, server }) => {
  const { applications, accounts } = server.store.tables
  // Gives undefined as long as there is no application, so it can be polled.
  const sent = () => applications.get('100000301')?.pictures.map(({ name }) => name[0])
  const staff = await openStaffTools(browser)
  // With a reason the application is refused, without one approved. It starts and ends on the
  // first page of the staff tools, so it can be called again.
  const decide = async (reason?: string) => {
    await tap(staff, '摄影师审核')
    await topPage(staff).getByRole('button', { name: '于小鱼' }).click()
    await tap(staff, reason ? '拒绝' : '通过')
    if (reason) {
      await staff.getByPlaceholder('请输入拒绝理由').fill(reason)
      await staff.getByRole('button', { name: '确定' }).click()
    }
    await expect(topPage(staff).getByRole('heading', { name: '摄影师审核' })).toBeVisible()
    // The list without the applicant proves that the decision went through.
    await expect(topPage(staff).getByText('于小鱼')).toBeHidden()
    await tap(staff, '返回')
  }
  await page.goto('/')
  await logIn(page)
  await openForm(page)
  await fillIn(page)

  await page.reload()
  await openForm(page)
  await expect(topPage(page).getByLabel('姓名')).toHaveValue('于小鱼')
  // The form is filled but has no works yet, so it cannot be sent.
  await expect(topPage(page).getByRole('button', { name: '提交审核' })).toBeDisabled()
  await pickPhotos(page, '添加图片', works)

  // The fifth photo is refused, and the application cancelled.
  let count = 0
  // The count rises just for uploads, because && stops at other addresses. Uploads one to four
  // pass, the fifth is refused, and a sixth would pass again.
  server.interfere = (call, answer) => {
    if (call.request.url.includes('/usr/check/') && ++count === 5) throw new Refusal(Answer.serverFault)
    return answer()
  }
  await tap(page, '提交审核')
  await expect(page.getByLabel('传输状态').getByText('入驻资料：内容发送失败')).toBeVisible()
  server.interfere = undefined
  await tap(page, '取消')
  // The cancelled application left the form as it was, so it can be sent again without filling it
  // in.
  await openForm(page)
  await tap(page, '提交审核')
  // Both sides of the card come first, each from the photo F, then the five works in the order
  // they were picked.
  await expect.poll(sent).toEqual(['F', 'F', ...works])

  await openForm(page)
  await expect(page.getByRole('heading', { name: '审核进度' })).toBeVisible()
  await decide('请换掉第二张作品')
  await page.goBack()
  await openForm(page)
  await expect(page.getByText('请换掉第二张作品')).toBeVisible()
  await tap(page, '再次审核')
  // After an application was sent, the phone keeps nothing of its form.
  await expect(topPage(page).getByLabel('姓名')).toHaveValue('')
  await fillIn(page)
  // The additional x tells this application from the first one, which the poll below could
  // otherwise mistake for it.
  await pickPhotos(page, '添加图片', [...works, 'x'])
  await tap(page, '提交审核')
  await expect.poll(sent).toEqual(['F', 'F', ...works, 'x'])

  await decide()
  expect(accounts.get('100000301')).toMatchObject({ isPhotographer: true, realName: '于小鱼' })
  // The user has not seen the approval yet.
  await page.reload()
  const ownTab = page.getByRole('button', { name: '认证摄影师' })
  await openForm(page)
  await tap(page, '切换至摄影师模式')
  // The switch closes the pages above the tabs.
  await expect(page.locator('[data-route]')).toHaveCount(1)
  await expect(ownTab).toBeHidden()
  // The schedule after another reload shows that the chosen mode is remembered.
  await page.reload()
  await page.getByRole('navigation').getByRole('button', { name: '摄影计划' }).click()
  await expect(page.getByRole('tab', { name: '拍摄日程' })).toBeVisible()
})
