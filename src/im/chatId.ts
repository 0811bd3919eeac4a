import { AppGlobals } from '@/models/AppGlobals'
import type { ChatMessage } from '@/models/ChatMessage'

const me = () => AppGlobals.currentUser?.username ?? ''

/** The chat that a message belongs to: its partner's user name, or the group's id. */
export const chatIdOf = ({ from, to }: Pick<ChatMessage, 'from' | 'to'>) => (to === me() ? from : to)

/** Whether that chat is a group. */
export const isInGroup = ({ ctrl, cmd }: Pick<ChatMessage, 'ctrl' | 'cmd'>) =>
  [ctrl, cmd].some((word) => word === 'group' || word === 'adx')

/**
 * `chatIdOf` for a row of the message table. An index is built on exactly this expression: so it has no bound parameters, and
 * the cast lets a column be compared with it.
 */
export const chatIdInSql = () =>
  `cast(case when "to" = '${me().replaceAll("'", "''")}' then "from" else "to" end as text)`
