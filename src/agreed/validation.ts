/** 8 to 20 characters with a capital, a small letter and a digit among them. */
export const isValidPassword = (text: string) => /^(?=.*[A-Z])(?=.*[a-z])(?=.*[0-9]).{8,20}$/.test(text)

/** An amount in yuan with at most two decimals and no leading zero. */
export const isValidMoney = (text: string) => /^([1-9][0-9]*(\.[0-9]{1,2})?|0|[0-9]\.[0-9]{1,2})$/.test(text)

/**
 * Chinese characters are allowed on both sides of the @. The domain is matched in one run up to its last full stop: a group for
 * each of its parts would backtrack for ages over a row of full stops (ReDoS).
 */
export const isValidEmail = (text: string) =>
  /^[A-Za-z0-9\u4e00-\u9fa5._\-+=*]+@[A-Za-z0-9\u4e00-\u9fa5._\-+=*]+\.[A-Za-z0-9\u4e00-\u9fa5._\-+=*]+$/.test(text)

/** Digits, perhaps with decimals; no sign. */
export const isNumeric = (text: string) => /^\d+(\.\d+)?$/.test(text)
