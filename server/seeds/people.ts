/*
 * Holds the people of the demo data and composes nicknames for the many quiet accounts beside
 * them. Staff, photographers and customers are written as short rows, which one helper turns into
 * objects. Quiet nicknames are computed from an index by pairing two word lists, so the lengths of
 * those lists set how many different ones there are.
 */
import type { cities } from '../map/places.ts'

/**
 * `birth` and `realName` may be empty. `city` must be a key of `cities`, which the compiler
 * checks.
 */
export interface Person {
  username: string
  nickname: string
  city: keyof typeof cities
  gender: string
  birth: string
  realName: string
}

/**
 * The columns are told apart by position alone. Apart from the city they are plain strings, so two
 * swapped columns would still compile.
 */
const people = (rows: [string, string, Person['city'], string, string, string][]): Person[] =>
  rows.map(([username, nickname, city, gender, birth, realName]) => ({
    username,
    nickname,
    city,
    gender,
    birth,
    realName,
  }))

export const staff = people([['100000120', '官方客服', 'beijing', '0', '', '']])

export const photographers = people([
  ['100000201', '林见鹿', 'hangzhou', '2', '1993-05-20', '林鹿'],
  ['100000202', '沈知夏', 'shanghai', '2', '1991-07-08', '沈夏'],
  ['100000203', '周野', 'chengdu', '1', '1990-11-02', '周也'],
  ['100000204', '许南乔', 'beijing', '2', '1994-03-17', '许乔'],
  ['100000205', '江小满', 'xiamen', '2', '1995-05-21', '江满'],
  ['100000206', '顾长风', 'dali', '1', '1988-09-30', '顾风'],
  ['100000207', '苏木', 'guangzhou', '1', '1992-12-12', '苏沐'],
  ['100000208', '陈一帆', 'shenzhen', '1', '1989-04-25', '陈帆'],
  ['100000209', '白露', 'xian', '2', '1993-09-08', '白璐'],
  ['100000210', '何川', 'qingdao', '1', '1991-02-14', '何传'],
  ['100000211', '叶听雨', 'suzhou', '2', '1996-06-06', '叶雨'],
  ['100000212', '程小北', 'chongqing', '1', '1998-10-10', '程北'],
])

export const customers = people([
  ['100000301', '小鱼', 'hangzhou', '2', '1998-03-12', '于晓'],
  ['100000302', '阿澄', 'shanghai', '2', '', ''],
  ['100000303', '陆星河', 'chengdu', '1', '1995-08-01', '陆河'],
  ['100000304', '唐果', 'beijing', '2', '1999-01-23', '唐果'],
  ['100000305', '米粒妈妈和她的大耳朵小狗', 'guangzhou', '2', '1990-10-05', ''],
  ['100000306', '方圆', 'wuhan', '1', '', ''],
  ['100000307', '夏天的风', 'qingdao', '1', '1994-07-19', '夏峰'],
  ['100000308', '宋晚', 'suzhou', '2', '1996-02-11', '宋晚晴'],
])

const firstHalves =
  '晚风 橘子 青柠 山茶 南风 星野 鹿角 白桃 海盐 奶油 月亮 云朵 小满 初雪 薄荷 栗子 芒果 雨天 春日 夏夜 秋千 冬阳 蓝鲸 麋鹿 银杏 梧桐 樱桃 草莓 荔枝 柚子 小熊 兔子 企鹅 松鼠 海鸥 灯塔 风筝 纸船 木棉 紫藤 茉莉 桂花 蒲公英 向日葵 满天星 三月 五月 七月 九月 周末 午后 凌晨 清晨 黄昏 山谷 溪水 麦田 沙滩 岛屿 森林 城南 北岸 西街 旧巷 半糖 少冰 可可 拿铁 抹茶 乌龙 豆浆 饭团 汤圆 年糕 布丁 曲奇 吐司 泡芙 胶卷 快门'.split(
    ' ',
  )
const secondHalves =
  '汽水 同学 日记 未眠 慢慢 小姐 先生 不加班 在路上 爱拍照 的信 电台 便利店 邮局 观察员 收藏家 不困 很甜 加冰 有点忙 晒太阳 等天晴 去远方 看海 听歌 散步 旅行社 放映室 小剧场 研究所 合伙人 一号 二号 本人 本鹿 酱 桑 呀 吖 Lin Mia Yuki Leo Zoe Momo 1997 2000 in夏天 与猫 与诗'.split(
    ' ',
  )

/**
 * 80 first halves and 50 second halves give 4000 pairs. From index 4000 on, the nicknames repeat.
 */
export const quietCount = firstHalves.length * secondHalves.length

/** Each quiet account has a nickname of its own. */
export function quietNickname(index: number): string {
  // The step shares no factor with the count: neighbours sound different, and none comes twice.
  const place = (index * 1237) % quietCount
  // The remainder picks the first half and the quotient the second. Index 1 gives place 1237: 1237
  // % 80 is 37 and 1237 / 80 rounds down to 15, hence 纸船收藏家.
  return `${firstHalves[place % firstHalves.length]}${secondHalves[Math.floor(place / firstHalves.length)]}`
}
