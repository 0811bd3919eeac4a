import { isMedia } from '@/agreed/messageKinds'

/** What travels on the socket: one JSON object. */
export interface ChatFrame {
  /** Client to server: the command. */
  cmd?: string
  /** Server to client: the kind of frame. */
  ctrl?: string
  msgid?: string
  msgtype?: string
  /** Seconds since 1970 as a text, from the server. */
  send_tm?: string
  /** A `Uint8Array` where the frame is a picture or a recording. */
  data?: unknown
  [key: string]: unknown
}

/** An open socket to the server. */
export interface ChatLine {
  /** Resolves when the frame has left this device. `false`: the socket ended before that. */
  send(frame: ChatFrame): Promise<boolean>
  /** Reconnects: for a socket that no longer answers. */
  renew(): void
}

/**
 * Each byte becomes the character with that code. `TextDecoder('latin1')` is no opposite of it: it decodes windows-1252, which
 * changes 128 to 159.
 */
function bytesToText(bytes: Uint8Array): string {
  const pieces: string[] = []
  // In pieces, because a call takes a limited number of arguments.
  for (let start = 0; start < bytes.length; start += 8192) {
    pieces.push(String.fromCharCode(...bytes.subarray(start, start + 8192)))
  }
  return pieces.join('')
}

/**
 * The most that bytes take in a frame: JSON escapes a control character with six characters, and UTF-8 writes others with up to
 * two bytes.
 */
export const lengthInFrame = (bytes: Uint8Array) => bytes.reduce((length, byte) => length + (byte < 32 ? 6 : 2), 0)

function textToBytes(text: string): Uint8Array {
  const bytes = new Uint8Array(text.length)
  for (let index = 0; index < text.length; index++) bytes[index] = text.charCodeAt(index)
  return bytes
}

export const writeFrame = (frame: ChatFrame): string =>
  JSON.stringify(frame.data instanceof Uint8Array ? { ...frame, data: bytesToText(frame.data) } : frame)

function readMedia(frame: ChatFrame): ChatFrame {
  return isMedia(frame) && typeof frame.data === 'string' ? { ...frame, data: textToBytes(frame.data) } : frame
}

/** Also reads the messages within the answer to `offline`. */
export function readFrame(text: string): ChatFrame {
  const frame = readMedia(JSON.parse(text))
  return Array.isArray(frame.msgs) ? { ...frame, msgs: frame.msgs.map(readMedia) } : frame
}
