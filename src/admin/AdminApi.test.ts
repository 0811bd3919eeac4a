/*
 * Runs AdminApi against a test server, from the staff's sign-in to the decoded records. Each test
 * starts its own server, then points the client to it through the stored address and the shared
 * cookie header, which must both be set before the first request.
 */
import { startTestServer } from '@server/testing'
import { expect, it } from 'vitest'
import { commonHeaders } from '@/net/exchange'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { AdminApi } from './AdminApi'

it('reads the pictures of a feedback and of an application', async () => {
  const { server, address, signIn } = await startTestServer()
  const staff = await signIn('100000120')
  PreferencesStore.putString('HANDLEINPUTIP', address)
  commonHeaders.cookie = staff.cookie
  const { feedbacks, applications } = server.store.tables
  // Takes the pictures of the first application with status "1". They are also stored in the
  // feedback below, so one list of addresses serves both checks.
  const [pictures = []] = applications.all().flatMap((one) => (one.status === '1' ? [one.pictures] : []))
  const [feedback] = feedbacks.all()
  if (!feedback) throw new Error('No feedback')
  feedbacks.put({ ...feedback, pictures })

  const addresses = pictures.map(({ url }) => url)
  const api = new AdminApi()
  const told = (await api.fetchPage('/main/feedback/', 1))?.entries.find(
    ({ feedback_id }) => feedback_id === feedback.id,
  )
  expect(told.imgs.map(({ img_url }: { img_url: string }) => img_url)).toEqual(addresses)
  const [applied] = (await api.fetchPage('/usr/official_register_camerist/', 1))?.entries ?? []
  // With more than six pictures, cards holds the first two and works the rest, so joining them
  // restores the original order.
  expect([...applied.cards, ...applied.works]).toEqual(addresses)
})

it('tells why figures and users fail to load if the user is no longer staff', async () => {
  const { server, address, signIn } = await startTestServer()
  commonHeaders.cookie = (await signIn('100000120')).cookie
  PreferencesStore.putString('HANDLEINPUTIP', address)
  const { accounts } = server.store.tables
  const account = accounts.get('100000120')
  // The account loses its staff flag after signing in, so the cookie stays the same and just the
  // permission changes.
  if (account) accounts.put({ ...account, isStaff: false })
  const blocs = [
    AdminApi.record((api, day: string) => api.fetchServerCount(day)),
    AdminApi.record((api, username: string) => api.fetchUserWithStaffFlag(username)),
  ]
  for (const bloc of blocs) {
    // One key serves as a day for the first bloc and as a username for the second. The user must
    // exist: without one, fetchUserWithStaffFlag returns before the staff request that is refused.
    await bloc.load('100000201')
    expect(bloc.state).toMatchObject({ message: '需要管理权限' })
  }
})
