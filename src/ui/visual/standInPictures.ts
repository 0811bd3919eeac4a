import picture from '/assets/svg/load_error.svg?inline'
import circle from '/assets/svg/load_fail_circle.svg?inline'
import head from '/assets/svg/test_headimage.svg?inline'

/** In the place of a picture that cannot be had. They come with the code: nothing can be fetched just when they are needed. */
export const standInPictures = { head, circle, picture }
