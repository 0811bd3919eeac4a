/*
 * Reads a video's four fields as texts; a numeric width fails the record.
 */
import { recordOf, text } from './decodeRecord'

export class VideoInfo extends recordOf({ cover_img: text, vcr_url: text, width: text, height: text }) {}
