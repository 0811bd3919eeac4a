/** The roles in a group, by the keys of `member_roles`. */
export const groupRoleNames: Readonly<Record<string, string>> = {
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

/** The field of an order with the user name of the one who has a role. The same key with `_nickname` holds the nickname. */
export const crewFields = {
  role1: 'camerist_staff',
  role2: 'fashion_staff',
  role3: 'cosmetician_staff',
  role4: 'later_staff',
  role5: 'field_staff',
  role6: 'assistant_staff',
} as const
