import { endUserSession } from '@/auth/userSession'
import { ApiClient } from '@/net/ApiClient'
import { AppRouteObserver } from './AppRouteObserver'

/** Hands the lower floors what they declared but cannot import. */
export function connectServices() {
  ApiClient.endSession = endUserSession
  AppRouteObserver.start()
}
