/** The drawing that a picture of the app is made from. */
export const drawingOf = (path: string) => path.replace('/assets/img/', 'assets/svg/').replace(/\w+$/, 'svg')
