import backGray from '/assets/svg/back_gray.svg?inline'
import backWhite from '/assets/svg/back_white.svg?inline'
import loadError from '/assets/svg/load_error.svg?inline'
import loadFailCircle from '/assets/svg/load_fail_circle.svg?inline'
import testHeadimage from '/assets/svg/test_headimage.svg?inline'

/** Those of AppImages that are needed when nothing can be fetched. They come with the code. */
export const offlinePictures = { backGray, backWhite, loadError, loadFailCircle, testHeadimage }
