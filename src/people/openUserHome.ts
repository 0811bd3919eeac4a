import { openForUser } from '@/auth/requireLogin'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { UserProfile } from '@/models/UserProfile'

/** Opens the page of a user. A guest has to log in first. */
export const openUserHome = (username?: string, nickname?: string) =>
  openForUser(() => showUserHome(username, nickname))

/** Opens the page of a user for guests, too: from a link, an article or a work. */
export const showUserHome = (username = '', nickname = '') =>
  navigator.push(RouteTable.userHomePage, { model: UserProfile.of({ username, nickname }), from: 0 })
