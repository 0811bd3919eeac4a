/** Paths that the local server answers. All others belong to the app. The development server forwards exactly these. */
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
