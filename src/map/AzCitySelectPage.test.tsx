/*
 * Renders the city page in a browser with the app's own city list, types into its search field as
 * a user would, and compares the button texts with the cities expected for each spelling.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { AzCitySelectPage } from './AzCitySelectPage'

/**
 * Joins the texts in page order without a separator, so one comparison covers both the cities
 * found and their order.
 */
const buttons = () =>
  page
    .getByRole('button')
    .elements()
    .map((button) => button.textContent)
    .join('')

it('finds cities by any part of their names and by pinyin, and lists them by letters', async () => {
  const pop = vi.spyOn(navigator, 'pop').mockReturnValue()
  await render(<AzCitySelectPage current_city="杭州市" />)
  const letter = page.getByText('C', { exact: true }).last()
  await expect.element(letter).toBeInTheDocument()
  expect(letter.element().parentElement?.textContent).toContain('昌都')

  const field = page.getByPlaceholder('请输入城市名或全拼')
  for (const [text, city] of Object.entries({
    杭: '杭州',
    杭州市: '杭州',
    大理白族自治州: '大理',
    'Hang zhou': '常州杭州漳州',
    "xi'an": '萍乡西安香港湘潭湘西襄阳咸宁仙桃咸阳新乡',
    kashi: '喀什',
    dalian: '大连',
  })) {
    await field.fill(text)
    await expect.poll(buttons).toBe(city)
  }
  // Blanks are dropped before the search, so this looks for "xy", which no pinyin contains.
  await field.fill('x y')
  await expect.element(page.getByText('没找到相应的城市')).toBeVisible()
  await field.fill('zhou')
  await page.getByRole('button', { name: '温州' }).click()
  expect(pop).toHaveBeenCalledExactlyOnceWith('温州')
})
