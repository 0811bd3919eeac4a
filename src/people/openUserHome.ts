import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { UserProfile } from '@/models/UserProfile'

/** Opens the page of another user. */
export const openUserHome = (username = '', nickname = '') =>
  navigator.push(RouteTable.userHomePage, { model: UserProfile.of({ username, nickname }), from: 0 })
