import type { Account } from '../tables/people.ts'

/** What the server sends over the chat's socket: one JSON object. */
export interface Frame {
  /** The kind of the frame. */
  ctrl: string
  /** Microseconds since 1970, as digits. Phones sort by it, as text. */
  msgid: string
  /** Seconds since 1970, as text. */
  send_tm?: string
  [key: string]: unknown
}

/** Phones store the values of a frame as one line, and split it at ", " and ": ". A no-break space looks the same, and is not split. */
export const keepTogether = (text: string) => text.replace(/([,:]) /g, '$1\u00a0')

export const personOf = ({ username, nickname, photo }: Account) => ({
  username,
  nickname: keepTogether(nickname),
  photo_url: photo,
})

/** Microseconds as frames carry them: `1781505127.482913`. */
export const secondsText = (stamp: number) => `${Math.floor(stamp / 1e6)}.${String(stamp % 1e6).padStart(6, '0')}`
