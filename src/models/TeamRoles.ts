import { parseMapString } from '@/core/parseMapString'
import { fromKeys, recordOf, text } from './decodeRecord'

/** The roles in a group, by the keys that the server uses. */
export const groupRoleNames: Record<string, string> = {
  role: '群主',
  role0: '普通成员',
  role1: '摄影师',
  role2: '服装师',
  role3: '化妆师',
  role4: '后期',
  role5: '场地',
  role6: '助理',
  role7: '客人',
}

/** Who holds which role in the group of an order: user names. */
export class TeamRoles extends recordOf({
  creator: fromKeys(text, 'role'),
  role0: text,
  role1: text,
  role2: text,
  role3: text,
  role4: text,
  role5: text,
  role6: text,
  role7: text,
}) {
  static fromMapText(mapText: string | undefined): TeamRoles {
    return TeamRoles.fromJson(parseMapString(mapText))
  }
}
