import { useState } from 'react'
import { AppGlobals } from '@/models/AppGlobals'
import { groupRoleNames } from '@/models/TeamRoles'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import type { ScheduleEntry } from './ScheduleEntry'
import styles from './TeamRoleSelector.module.css'

/** In the order of the card, each with the field that names who holds it. */
const crew = [
  ['role1', 'camerist_staff_nickname'],
  ['role3', 'cosmetician_staff_nickname'],
  ['role4', 'later_staff_nickname'],
  ['role6', 'assistant_staff_nickname'],
  ['role5', 'field_staff_nickname'],
  ['role2', 'fashion_staff_nickname'],
] as const

const names: Record<string, string | undefined> = { ...groupRoleNames, role2: '服装' }

interface TeamRoleSelectorProps {
  entry: ScheduleEntry
  onAvatarTap: () => void
  /** Without it, a tap on the title lets the crew be chosen. */
  onTitleTap?: () => void
  onGroupTap?: () => void
  /** Told the key of the role. */
  onRoleTap?: (role: string) => void
}

/** An order on its photographer's lists, with the crew. */
export function TeamRoleSelector({ entry, onAvatarTap, onTitleTap, onGroupTap, onRoleTap }: TeamRoleSelectorProps) {
  const { order, timeText } = entry
  // A finger that scrolls must not change the crew: it wakes with the first tap.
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
      <div className={styles.crew} data-choosing={isChoosing || undefined}>
        {onRoleTap && (
          <button
            type="button"
            className={styles.ground}
            aria-label="安排团队"
            aria-pressed={isChoosing}
            onClick={toggle}
          />
        )}
        {crew.map(([role, field]) => {
          const holder = order[field] || (role === 'role1' ? AppGlobals.currentUser?.nickname : undefined)
          return (
            <DebouncedTapArea
              key={role}
              disabled={!isChoosing}
              data-free={!holder || undefined}
              onTap={() => onRoleTap?.(role)}
            >
              <span>{holder ?? names[role]}</span>
              <img src={AppImages.orderArrow} alt="" />
            </DebouncedTapArea>
          )
        })}
      </div>
    </article>
  )
}
