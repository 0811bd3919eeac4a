/** What travels on the socket: one JSON object. */
export interface ChatFrame {
  /** Client to server: what is wanted. */
  cmd?: string
  /** Server to client: what it is. */
  ctrl?: string
  msgid?: string
  msgtype?: string
  /** Seconds since 1970 as a text, from the server. */
  send_tm?: string
  /** Bytes where the frame is a picture or a recording. */
  data?: unknown
  [key: string]: unknown
}

/** An open socket to the server. */
export interface ChatLine {
  /** Resolves when the frame has left this device. `false`: the socket ended before that. */
  send(frame: ChatFrame): Promise<boolean>
  /** Nobody answers here: ends this socket and opens another. */
  renew(): void
}
