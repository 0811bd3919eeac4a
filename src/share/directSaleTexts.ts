/*
 * Holds the fixed texts that explain direct sale links, in titled sections of name and text pairs.
 * The commission rate is filled in from the agreed prices when the module loads; the other figures
 * are written out here.
 */
import { commissionPercent } from '@/agreed/prices'

/**
 * A `\n` within a text separates its two lines.
 */
interface Section {
  title: string
  /** An item without a name is a single line. */
  items: [name: string, text: string][]
}

/** The advantages of direct sale links. */
export const directSaleSections: Section[] = [
  {
    title: '什么情况用直销',
    items: [
      ['老客户预订', '回头客预订 直销链接给ta\n来平台下单0佣金'],
      ['熟人推荐', '亲戚朋友帮忙分享直销链接\n来平台下单0佣金'],
      ['上门客人', '打印二维码张贴\n上门客人扫描预订 免收佣金'],
      ['自媒体推广', '分享二维码海报或链接\n来平台下单0佣金'],
    ],
  },
  {
    title: '直销八大好处',
    items: [
      ['免除佣金', `免佣金链接分享给客人\n${commissionPercent}%平台佣金全免`],
      ['提升排名', '订单可冲击热度及销量榜\n获得更多新客订单'],
      ['交易保障', '平台中间交易保障\n杜绝随意取消及不付尾款'],
      ['增加好评', '积累订单好评率\n增加新客信任度 得更多订单'],
      ['减少沟通', '摄影服务及价格直接浏览\n节省新客户沟通成本'],
      ['方便管理', '摄影日程一目了然\n云选片系统方便快捷'],
      ['裂变获客', '老客户完成拍摄后分享相册\n帮您拉新 自己得3%返现'],
      ['赠送保险', '拍摄过程发生意外\n提供最高5万元医疗保险'],
    ],
  },
  {
    title: '怎么使用直销',
    items: [
      ['', '分享到微信好友/朋友圈'],
      ['', '分享到微博/公众号/豆瓣/其他自媒体'],
      ['', '打印二维码海报店面展示'],
    ],
  },
]
