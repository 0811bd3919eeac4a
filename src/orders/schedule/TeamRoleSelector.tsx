import { useState } from 'react'
import { rowOf } from '@/agreed/codes'
import { OrderStatus, type SomeStatuses } from '@/agreed/OrderStatus'
import type { OrderDetail } from '@/models/OrderDetail'
import { orderStatusText } from '@/orders/orderStatusText'
import { useCrew } from '@/orders/useCrew'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import type { ScheduleEntry } from './ScheduleEntry'
import styles from './TeamRoleSelector.module.css'

/** Icons for the progress of the delivery. */
const statusIcons: SomeStatuses<string> = {
  toDeliver: AppImages.cloudTobeSend,
  toChoose: AppImages.cloudTobeChoose,
  toRefine: AppImages.cloudTobeRefine,
  toReceive: AppImages.cloudConfirmed,
  deliveredElsewhere: AppImages.cloudConfirmed,
  toRate: AppImages.cloudFinish,
  ratedByCustomer: AppImages.cloudFinish,
  ratedByPhotographer: AppImages.cloudFinish,
  ratedByBoth: AppImages.cloudFinish,
}

interface TeamRoleSelectorProps {
  entry: ScheduleEntry
  onAvatarTap: () => void
  /** Without it, a tap on the title enables the buttons of the crew. */
  onTitleTap?: () => void
  /** With it, an icon shows how far the delivery is. */
  onStatusTap?: () => void
  onGroupTap?: () => void
  /** Gets the key of the role. Without it the crew is not shown. */
  onRoleTap?: (role: string) => void
}

/** An order's card in the photographer's lists. In the schedule it also shows the crew, and lets it be chosen. */
export function TeamRoleSelector(props: TeamRoleSelectorProps) {
  const { entry, onAvatarTap, onTitleTap, onStatusTap, onGroupTap, onRoleTap } = props
  const { order, timeText } = entry
  const statusIcon = rowOf(OrderStatus, statusIcons, order.status)
  // The buttons of the crew need a first tap to be enabled, so that scrolling does not open one by accident.
  const [isChoosing, setChoosing] = useState(false)
  const toggle = () => setChoosing(!isChoosing)
  return (
    <article className={styles.card}>
      <div className={styles.top}>
        <DebouncedTapArea className={styles.avatar} aria-label={order.nickname} onTap={onAvatarTap}>
          <NetworkImageView address={order.photo} imageType={QVImageType.head_circle_100} width={43} />
        </DebouncedTapArea>
        <button type="button" className={styles.title} onClick={onTitleTap ?? toggle}>
          <span className={styles.heading}>
            <span>{order.nickname}</span>
            <time>&nbsp;· {timeText}</time>
          </span>
          <b>{order.package_title}</b>
        </button>
        {onStatusTap && statusIcon && (
          <DebouncedTapArea className={styles.status} aria-label={orderStatusText(order.status)} onTap={onStatusTap}>
            <img src={statusIcon} alt="" />
          </DebouncedTapArea>
        )}
        {onGroupTap && (
          <DebouncedTapArea
            data-small
            className={styles.group}
            aria-label={order.group_id ? '打开群聊' : '创建群聊'}
            onTap={onGroupTap}
          >
            <img src={order.group_id ? AppImages.orderGroupS : AppImages.orderGroupD} alt="" />
          </DebouncedTapArea>
        )}
      </div>
      {onRoleTap && <Crew order={order} isChoosing={isChoosing} onToggle={toggle} onRoleTap={onRoleTap} />}
    </article>
  )
}

interface CrewProps {
  order: OrderDetail
  isChoosing: boolean
  onToggle: () => void
  onRoleTap: (role: string) => void
}

const Crew = ({ order, isChoosing, onToggle, onRoleTap }: CrewProps) => (
  <div className={styles.crew} data-choosing={isChoosing || undefined}>
    <button
      type="button"
      className={styles.ground}
      aria-label="安排团队"
      aria-pressed={isChoosing}
      onClick={onToggle}
    />
    {useCrew(order).map(({ role, title, nickname }) => (
      <DebouncedTapArea
        key={role}
        disabled={!isChoosing}
        data-free={!nickname || undefined}
        onTap={() => onRoleTap(role)}
      >
        <span>{nickname || title}</span>
        <img src={AppImages.orderArrow} alt="" />
      </DebouncedTapArea>
    ))}
  </div>
)
