import { parseMapString } from '@/core/parseMapString'
import { fromKeys, recordOf, text } from './decodeRecord'

/** The user name for each role in the group of an order. */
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
