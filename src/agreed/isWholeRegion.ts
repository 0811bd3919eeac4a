const onlySoundingLikeIt = ['全椒县', '全南县', '全州县']

/** Whether a name stands for all of the level above: 全浙江省 is no city. */
export const isWholeRegion = (name: string) => name.startsWith('全') && !onlySoundingLikeIt.includes(name)
