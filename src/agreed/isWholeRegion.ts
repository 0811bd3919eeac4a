const onlySoundingLikeIt = ['全椒县', '全南县', '全州县']

/** Whether a name in a list of cities or districts means the whole region above them, as 全浙江省 does. */
export const isWholeRegion = (name: string) => name.startsWith('全') && !onlySoundingLikeIt.includes(name)
