import type { JpegPicture } from '@/platform/media/imageCodec'

/** Adds a photo to a form: its compressed copy, and the original if that is given, too. */
export function appendPhoto(form: FormData, name: string, copy: JpegPicture, original?: JpegPicture) {
  const pictures = Object.entries(original ? { '': copy, ori_: original } : { '': copy })
  for (const [prefix, { file, width, height }] of pictures) {
    for (const [key, value] of Object.entries({ size: file.size, hash: '', width, height })) {
      form.append(prefix + key, String(value))
    }
  }
  // The files come last: the server has to know what they are for while they arrive.
  for (const [prefix, { file }] of pictures) form.append(`${prefix}image`, file, name)
}
