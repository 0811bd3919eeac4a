/** A typed tag without the # in front. */
export const tagOf = (typed: string) => typed.replace(/^[\s#＃]+/, '').trimEnd()
