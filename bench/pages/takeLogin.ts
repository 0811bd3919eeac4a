import { login } from '@/net/login'

/** Takes over a login that was made outside the page. Otherwise the page would reload for the new user. */
export const takeLogin = () => login.take()
