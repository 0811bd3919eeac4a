import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import { day } from '../clock.ts'
import type { Ground } from '../ground.ts'

/**
 * Rate limit, above what a user writes in a day. Entries and comments live in memory, which one account could fill. The staff read each
 * feedback.
 */
const mostInADay = { entries: 500, comments: 2000, feedbacks: 50 }

export function checkPace({ relations, clock }: Ground, username: string, kind: keyof typeof mostInADay) {
  const times = {
    entries: () => relations.entriesOf(username).map(({ publishedAt }) => publishedAt),
    comments: () => relations.commentsBy(username).map(({ at }) => at),
    feedbacks: () => relations.feedbacksBy(username).map(({ at }) => at),
  }
  const since = clock.now() - day
  const isOver = times[kind]().filter((at) => at > since).length >= mostInADay[kind]
  if (isOver) throw new Refusal(Answer.tooManyTries, '今天发布的内容过多，请明天再试')
}
