/*
 * Renders a fixed grid of six promises that the platform makes for a booking, each with icon,
 * title and text. Everything shown comes from one constant array, so the component takes no props
 * and keeps no state. A new promise needs only another entry in that array.
 */
import { AppImages } from '@/ui/AppImages'
import { rem } from '@/ui/rem'
import styles from './SeriesGuarantees.module.css'

interface Guarantee {
  title: string
  info: string
  icon: string
  /** In px of the design. */
  size: [width: number, height: number]
}

/**
 * Titles double as React keys and must stay distinct. The `\n` in a text is a plain newline, which
 * shows as a line break only under a `white-space` style that preserves it.
 */
const guarantees: Guarantee[] = [
  {
    title: '全球严选',
    info: '色彩、构图、稳定性、题材\n决定性瞬间，多维度严选',
    icon: AppImages.seriesYanxuan,
    size: [30, 30],
  },
  {
    title: '摄影师直约',
    info: '与喜欢的摄影师直接沟通\n真正所见即所得',
    icon: AppImages.seriesZhiyue,
    size: [31, 31],
  },
  {
    title: '无隐形消费',
    info: '摄影师套餐费用公开透明\n线下乱加价 5倍罚款',
    icon: AppImages.seriesXiaofei,
    size: [29, 32],
  },
  {
    title: '云选片',
    info: '线上初选、下载、分享\n永久保存精修影集',
    icon: AppImages.seriesXuanpian,
    size: [36, 25],
  },
  {
    title: '交易担保',
    info: '从预约至收片全部平台完成\n任何纠纷 客服随时介入',
    icon: AppImages.seriesDanbao,
    size: [25, 30],
  },
  {
    title: '赠送保险',
    info: '拍摄过程发生意外事故\n最高5万元医疗保障',
    icon: AppImages.seriesBaoxian,
    size: [33, 33],
  },
]

/** What the platform guarantees for every booking. */
export function SeriesGuarantees() {
  return (
    <ul className={styles.grid}>
      {guarantees.map(({ title, info, icon, size: [width, height] }) => (
        <li key={title}>
          <img src={icon} alt="" style={{ width: rem(width), height: rem(height) }} />
          <h3>{title}</h3>
          <p>{info}</p>
        </li>
      ))}
    </ul>
  )
}
