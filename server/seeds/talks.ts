/** What people have said: a text, `▣` a picture, `▤` a work passed on. A line without a time follows the one before. */
export type Line = [who: string, what: string, daysAgo?: number]

const fish = '100000301'
const deer = '100000201'
const dew = '100000209'

/** 小鱼 and 林见鹿, from the first question to the next shoot. */
export const privateTalk: Line[] = [
  [fish, '你好，在首页刷到你在断桥拍的那组日系，特别喜欢', 23.2],
  [fish, '▤'],
  [deer, '谢谢呀！那天雾刚散，光很软。你想拍单人还是双人？'],
  [fish, '先拍一组单人的，下周能约到吗？'],
  [deer, '能的，工作日的早上人最少，七点前到断桥就很安静'],
  [fish, '好，那我直接下单啦', 22.1],
  [deer, '收到，前一天我会把集合的位置发给你'],
  [deer, '明天早上有点风，带一件薄外套', 13],
  [fish, '好的，白裙子和米色针织衫可以吗？'],
  [deer, '很合适，再带一双好走路的鞋'],
  [deer, '今天辛苦啦，先给你看一张', 11.8],
  [deer, '▣'],
  [fish, '啊啊啊这张也太好看了吧'],
  [fish, '我妈说像电影截图哈哈'],
  [deer, '原片今晚整理好，你慢慢挑'],
  [fish, '第三张和第七张我都想精修', 10.3],
  [deer, '没问题，第七张的发丝我再修干净一点'],
  [fish, '精修收到了，朋友圈点赞破了纪录', 8.7],
  [deer, '是你状态好！'],
  [fish, '想和男朋友再拍一组双人的，有推荐的地方吗？', 2.2],
  [deer, '茅家埠，傍晚的芦苇和水面都很好看'],
  [deer, '▣'],
  [fish, '就这里！我来下单'],
  [deer, '好，我把化妆师白露也拉进群里，妆造一起聊', 0.9],
]

/** In the group of their next order. */
export const groupTalk: Line[] = [
  [deer, '大家好，下周的双人半日在这里对一下细节', 0.88],
  [dew, '小鱼你好，我是化妆师白露。平时化妆多吗？有没有容易过敏的产品？'],
  [fish, '平时只涂防晒和口红，不过敏'],
  [dew, '那就走清透一点的，眉毛和唇色我当天带几个颜色给你选'],
  [fish, '▣'],
  [fish, '想要这种感觉的头发'],
  [dew, '可以，半扎发加一点碎发，风吹起来很自然'],
  [deer, '集合时间定九点半，我提前十五分钟到', 0.4],
  [fish, '好的，我们一定准时！'],
]

const desk = '100000120'

/** With the official account. */
export const customerQuestions: Line[] = [
  [fish, '你好，请问拍摄当天下雨怎么办？', 12.6],
  [desk, '您好！可以和摄影师商量改期，开拍前都能在订单里修改时间，不收费用。'],
  [fish, '明白了，谢谢'],
  [desk, '不客气，祝您拍得开心～'],
  [desk, '您之前反馈的选片卡顿已经修好了，更新后就能用啦。', 0.6],
]

export const photographerQuestions: Line[] = [
  [deer, '请问提现一般多久到账？', 16.2],
  [desk, '您好！审核通过后当天转到您绑定的支付宝，节假日可能顺延一天。'],
  [deer, '好的，收到了'],
  [desk, '春节档期快到啦，记得提前在日历里标好不接单的日子。', 0.5],
]

/** Under the latest entry of the first: who has said what. */
export const remarks: [author: string, from: string, text: string][] = [
  [fish, deer, '谢谢小鱼，和你合作很开心'],
  [fish, '100000302', '看得我也想约一组'],
  [fish, '100000303', '裙子有链接吗'],
  [deer, fish, '又想去西湖了'],
  [deer, '100000304', '这个光绝了，是几点拍的？'],
  [deer, '100000203', '构图很干净，学习了'],
]
