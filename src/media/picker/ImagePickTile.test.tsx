/*
 * Checks the limit on marks with an owner that keeps them in plain records, outside React state.
 * The tile asks for the count, calls the owner and then redraws itself.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { UploadedImage } from '@/models/UploadedImage'
import { ImagePickTile } from './ImagePickTile'

it('marks no more pictures than allowed, and takes marks off at any time', async () => {
  const images = ['a', 'b', 'c'].map((name) => UploadedImage.of({ name }))
  // Reads the records at each call, so the count is up to date at each tap.
  const marked = () => images.filter(({ selected }) => selected).map(({ name }) => name)
  await render(
    <div style={{ width: 100 }}>
      {images.map((image) => (
        <ImagePickTile
          key={image.name}
          image={image}
          maxSelectable={2}
          countSelected={() => marked().length}
          onSelect={(one, selected) => {
            one.selected = selected
          }}
        />
      ))}
    </div>,
  )
  const mark = (name: string) => page.getByRole('button', { name: `选择 ${name}` })
  // The counts before the taps are 0, 1 and 2, so c meets the limit of 2 and brings the message.
  for (const name of ['a', 'b', 'c']) await mark(name).click()
  await expect.element(page.getByText('最多可选2张图片')).toBeVisible()
  expect(marked()).toEqual(['a', 'b'])
  // Taking a off leaves 1 mark, so c now fits. The names come in the order of the images, not of
  // the taps.
  await mark('a').click()
  await mark('c').click()
  expect(marked()).toEqual(['b', 'c'])
  await expect.element(mark('c')).toHaveAttribute('aria-pressed', 'true')
})
