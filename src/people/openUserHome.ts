import { openForUser } from '@/auth/requireLogin'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { UserProfile } from '@/models/UserProfile'

/** Opens the page of another user, to whom a guest gets by the login. */
export const openUserHome = (username?: string, nickname?: string) =>
  openForUser(() => showUserHome(username, nickname))

/** Guests see it too: a link or an article has led them there. */
export const showUserHome = (username = '', nickname = '') =>
  navigator.push(RouteTable.userHomePage, { model: UserProfile.of({ username, nickname }), from: 0 })
