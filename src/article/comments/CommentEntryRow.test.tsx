import { NEVER } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ImageCacheManager } from '@/storage/ImageCacheManager'
import { CommentEntryRow } from './CommentEntryRow'

it('shows the new avatar after the user has changed it on a page above', async () => {
  const fetched = vi.spyOn(ImageCacheManager.instance, 'picture').mockReturnValue(NEVER)
  const user = UserProfile.of({ username: '301', photo_url: 'old.jpg' })
  AppGlobals.currentUser = user
  await render(<CommentEntryRow onTap={() => {}} />)
  expect(fetched).toHaveBeenLastCalledWith(expect.stringContaining('old.jpg'))
  AppGlobals.currentUser = Object.assign(user, { photo_url: 'new.jpg' })
  await vi.waitFor(() => expect(fetched).toHaveBeenLastCalledWith(expect.stringContaining('new.jpg')))
})
