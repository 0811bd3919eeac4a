import { login } from '@/net/login'

/** The page speaks for whoever has been signed in behind its back: else it would begin anew. */
export const takeLogin = () => login.take()
