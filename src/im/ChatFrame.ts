import { isMedia } from '@/agreed/messageKinds'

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
  /** A `Uint8Array` where the frame is a picture or a recording. */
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

/** Each byte travels as the character of its number. "latin1" of TextDecoder is another table: it changes 128 to 159. */
function bytesToText(bytes: Uint8Array): string {
  const pieces: string[] = []
  // A call takes only so many arguments.
  for (let start = 0; start < bytes.length; start += 8192) {
    pieces.push(String.fromCharCode(...bytes.subarray(start, start + 8192)))
  }
  return pieces.join('')
}

/** How long bytes are in a frame, at most: JSON writes a control character with six signs, and UTF-8 others with two. */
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
