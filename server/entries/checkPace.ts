import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import { day } from '../clock.ts'
import type { Ground } from '../ground.ts'

/** More than anybody writes in a day. All of it lives in memory, which one account could fill. */
const mostInADay = { entries: 500, comments: 2000 }

/** `times`: when somebody has written what there is of him. */
export function checkPace({ clock }: Ground, kind: keyof typeof mostInADay, times: readonly number[]) {
  const since = clock.now() - day
  const isOver = times.filter((at) => at > since).length >= mostInADay[kind]
  if (isOver) throw new Refusal(Answer.tooManyTries, '今天发布的内容过多，请明天再试')
}
