/** What the local server answers. Every other path is the app, and the development server forwards exactly this list. */
export const serverPaths = [
  '/usr/',
  '/main/',
  '/works/',
  '/orders/',
  '/comments/',
  '/search/',
  '/pay/',
  '/activity/',
  '/web/',
  '/ws/',
  '/w/',
  '/about/',
  '/files/',
  '/sns/',
  '/cn/',
  '/outside/',
]
