/*
 * Shows what a photographer sees of an application under review, approved or refused, and of the
 * orders that wait for photos to be picked. The orders come from `orderIn`, shared with the orders
 * scenes, one for each status listed. Nothing here holds state, so the selected chip stays the
 * same whatever is tapped.
 */
import {
  CertificationApprovedView,
  CertificationFailedPage,
  CertificationProgressPage,
} from '@/camerist/CertificationStatusPage'
import { StatusChipStrip } from '@/camerist/StatusChipStrip'
import { ScheduleEntry } from '@/orders/schedule/ScheduleEntry'
import { TeamRoleSelector } from '@/orders/schedule/TeamRoleSelector'
import { colors } from '@/ui/colors'
import type { SceneGroup } from '../Scene'
import { States } from '../States'
import { orderIn } from './orders'

const nothing = () => {}
/**
 * Shared by the states under review and approved, so that both tell of the same application.
 */
const sentAt = '2026-05-06 15:02:10'

/**
 * The counts run from 0 to four digits, to show how a chip copes with an empty and a wide number.
 */
const chips = [
  { label: '全部', color: colors.main, count: 1024 },
  { label: '待发片', color: colors.blue, count: 3 },
  { label: '选片中', color: colors.amber, count: 4 },
  { label: '待精修', color: colors.green, count: 0 },
  { label: '待确认', color: colors.orange, count: 12 },
]

/**
 * The status strings double as React keys, so a status may be listed just once.
 */
export const group: SceneGroup = {
  title: '摄影师',
  scenes: [
    {
      name: '审核结果',
      height: 1340,
      view: (
        <States
          wide
          of={{
            审核中: <CertificationProgressPage register_begin_tm={sentAt} />,
            通过: <CertificationApprovedView register_begin_tm={sentAt} changeUser={nothing} />,
            未通过: (
              <CertificationFailedPage
                fail_text="作品数量不足，请补充至少五张不同风格的原创作品后重新提交。"
                backHome={nothing}
                againAuth={nothing}
              />
            ),
          }}
        />
      ),
    },
    {
      name: '云选片',
      height: 650,
      view: (
        <>
          <StatusChipStrip chips={chips} selected={2} onSelect={nothing} />
          {['6', '8', '10', '11', '12', '13'].map((status) => (
            <TeamRoleSelector
              key={status}
              entry={new ScheduleEntry(orderIn(status))}
              onAvatarTap={nothing}
              onTitleTap={nothing}
              onStatusTap={nothing}
            />
          ))}
        </>
      ),
    },
  ],
}
