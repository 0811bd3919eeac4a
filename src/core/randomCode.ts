const digits = '0123456789'
const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz'

const oneOf = (characters: string) => characters[Math.floor(Math.random() * characters.length)]

/** Six random letters and digits, for names and ids. `Math.random` can be guessed: never use this for a secret. */
export const randomCode = (): string =>
  Array.from({ length: 6 }, () => oneOf(Math.random() < 0.5 ? digits : letters)).join('')
