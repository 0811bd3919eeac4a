/*
 * How much the server takes of what people write and pick. Its checks read these numbers, and so do the pages that ask for it:
 * what is too much is refused there, while its writer still has it.
 */

/** In characters, as `isLonger` counts them. */
export const longest = {
  nickname: 12,
  /** Of a work, an evaluation or a story. */
  title: 18,
  /** What somebody says about his pictures, or without any. */
  text: 5000,
  articleTitle: 100,
  /** All that stands below the title. */
  article: 200_000,
  tag: 20,
  comment: 1000,
  /** In a chat. Not in characters, but by its `length`. */
  message: 5000,
  seriesTitle: 17,
  seriesSection: 450,
  seriesNote: 180,
  packageTitle: 15,
  /** For one photo that is to be refined. */
  wish: 100,
  /** What photographers apply with: a name, an address. */
  application: 256,
  /** Why a customer calls a shoot off. */
  cancelReason: 140,
  /** What staff are told, and what they answer. */
  statement: 200,
  appealContact: 20,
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

/** That a photographer applies with. */
export const appliedWorks = { fewest: 5, most: 10 }

/** Files, in bytes. */
export const largest = { image: 50 * 1024 * 1024, video: 500 * 1024 * 1024 }

export const tagTooLong = `标签不超过 ${longest.tag} 字`
export const articleTooLong = `攻略不超过 ${longest.article} 字`
