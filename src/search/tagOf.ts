/** A typed tag without the sign that stands before each. */
export const tagOf = (typed: string) => typed.replace(/^[\s#＃]+/, '').trimEnd()
