/*
 * The longest texts, and the most and largest files, that the server accepts. The pages that ask for them use the same numbers, and
 * refuse too much at once, while the user can still change it.
 */

/** In characters, as `isLonger` counts them. */
export const longest = {
  nickname: 12,
  /** Of a work, an evaluation or a story. */
  title: 18,
  /** Of a work, a post and other entries, with pictures or without. */
  text: 5000,
  articleTitle: 100,
  /** The whole body below the title. */
  article: 200_000,
  tag: 20,
  comment: 1000,
  /** In a chat. Not in characters, but by its `length`. */
  message: 5000,
  seriesTitle: 17,
  seriesSection: 450,
  seriesNote: 180,
  packageTitle: 15,
  /** A customer's note for one photo that is to be refined. */
  wish: 100,
  /** A short text of a profile or of a photographer's application, such as an address. */
  application: 256,
  /** Why a customer calls a shoot off. */
  cancelReason: 140,
  /** What users write to the staff, such as a complaint, and what the staff answer. */
  statement: 200,
  appealContact: 200,
  feedbackContact: 13,
}

export const most = {
  /** Of an entry, a feedback or a proof. */
  pictures: 9,
  mentions: 20,
  /** Of an order, in one request: photos that are recommended, chosen or received. */
  orderPhotos: 5000,
}

/** Pictures in each section of a series. */
export const mostInSection = { desc: 6, stylistic: 6, view: 6, intro: 6, cover: 5 }

/** How many pictures of their work users send when they apply to become a photographer. */
export const appliedWorks = { fewest: 5, most: 10 }

/** Files, in bytes. */
export const largest = { image: 50 * 1024 * 1024, video: 500 * 1024 * 1024 }

export const tagTooLong = `标签不超过 ${longest.tag} 字`
export const articleTooLong = `攻略不超过 ${longest.article} 字`
