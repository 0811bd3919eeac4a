const digits = '0123456789'
const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz'

const oneOf = (characters: string) => characters[Math.floor(Math.random() * characters.length)]

/** Six letters and digits to tell things apart. It is no secret: never use it for one. */
export const randomCode = (): string =>
  Array.from({ length: 6 }, () => oneOf(Math.random() < 0.5 ? digits : letters)).join('')
