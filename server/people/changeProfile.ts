import { Answer } from '../../src/agreed/answers.ts'
import { longest } from '../../src/agreed/limits.ts'
import { isValidEmail } from '../../src/agreed/validation.ts'
import { type Call, Refusal } from '../call.ts'
import type { Ground } from '../ground.ts'
import type { Account } from '../tables/people.ts'
import type { LateRequests } from './lateRequests.ts'
import { readNickname } from './nickname.ts'

/** Changes the given fields of a profile. With `status` 1 they are those of the photographer's profile, else those that each user has. */
export function changeProfile(server: Ground & { lateRequests: LateRequests }, call: Call) {
  server.lateRequests.refuse(call, 'profile')
  const { me } = call
  const given = (key: string, limit = longest.application) =>
    call.hasChanged(key) ? (call.optionalText(key, limit)?.trim() ?? '') : ''
  const changes: Partial<Account> = {}
  /** Ignores an empty text. */
  const set = (key: 'nickname' | 'birth' | 'gender' | 'realName' | 'location', text: string) => {
    if (text) changes[key] = text
  }
  const birth = given('birth')
  // `1993-05-20`, as the application form sends it, or `1993年05月20日`, as the user's own record shows it.
  const [, year, month, day] = /^(\d{4})[-年](\d\d)[-月](\d\d)日?$/.exec(birth) ?? []
  if (birth && !day) throw new Refusal(Answer.unfit, '生日格式有误')
  if (day) set('birth', `${year}-${month}-${day}`)
  if (call.optionalText('status') === '1') {
    if (!me.isPhotographer) throw new Refusal(Answer.notAllowed, '需要摄影师身份')
    set('realName', given('real_name'))
    set('location', given('address'))
    if (call.hasChanged('email')) {
      const email = given('email')
      if (email && !isValidEmail(email)) throw new Refusal(Answer.unfitEmail, '邮箱错误')
      changes.email = email
    }
  } else {
    const wanted = given('nickname', longest.nickname)
    // The form also sends the present nickname along with other changes: that is not checked again.
    const nickname = wanted && wanted !== me.nickname ? readNickname(server, wanted, me) : wanted
    if (nickname === undefined) throw new Refusal(Answer.notAllowed, '昵称不可用')
    set('nickname', nickname)
    const gender = given('gender', 1)
    if (gender && !['0', '1', '2'].includes(gender)) throw new Refusal(Answer.unfit, 'gender 无效')
    set('gender', gender)
  }
  server.store.tables.accounts.put({ ...me, ...changes })
}
