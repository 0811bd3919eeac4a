/*
 * Shows the meeting place, the contact and the meeting time of an order. The map gets the raw
 * place fields, while the link to navigation apps needs coordinates that `readPlace` could read.
 * The address row and the travel advice appear only with an address, and the phone number only
 * once the order is booked. The time shown is not the start of the shoot but the earlier one from
 * `meetingTime`.
 */
import type { RefObject } from 'react'
import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { MapAppChooser } from '@/map/MapAppChooser'
import { MeetingPlaceMap } from '@/map/MeetingPlaceMap'
import { readPlace } from '@/map/readPlace'
import type { OrderDetail } from '@/models/OrderDetail'
import { ProtocolType } from '@/models/ProtocolType'
import { copyToClipboard } from '@/platform/copyToClipboard'
import { callPhone } from '@/platform/openUrl'
import { showToast } from '@/platform/showToast'
import { LabelValueRow } from '@/ui/rows/LabelValueRow'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './OrderMeeting.module.css'

interface OrderMeetingProps {
  order: OrderDetail
  scroller: RefObject<HTMLElement | null>
}

/** Where and when both sides meet, the way there, and the phone number of the other side. */
export function OrderMeeting({ order, scroller }: OrderMeetingProps) {
  // A missing address becomes empty text, which hides the address rows and still suits the map and
  // `copy`.
  const { place_name, place_address = '', place_lal, phone } = order
  // Without a readable place, the address can still be copied, but the link to navigation apps is
  // not drawn and its tap does nothing.
  const place = readPlace(place_lal)
  const copy = async () => {
    // The toast depends on the result, so that a failed copy is not announced as done.
    if (await copyToClipboard(place_address)) showToast('复制地址成功')
  }
  return (
    <section className={styles.meeting}>
      <h3>集合地点</h3>
      <MeetingPlaceMap name={place_name} address={place_address} lal={place_lal} scroller={scroller} isLow />
      {place_address && (
        <>
          <LabelValueRow
            size={13}
            label={place_address}
            onCopyTap={copy}
            trailing={place && <span className={styles.link}>在导航地图打开</span>}
            onTrailingTap={() => place && MapAppChooser.show(place)}
          />
          <p className={styles.advice}>请打车或搭乘公交直接至{place_address}</p>
        </>
      )}
      {phone && order.isBooked && (
        <LabelValueRow
          label="联系方式："
          value={
            <DebouncedTapArea data-small className={styles.link} onTap={() => callPhone(phone)}>
              {phone}
            </DebouncedTapArea>
          }
        />
      )}
      <LabelValueRow label="集合时间" value={<strong className={styles.time}>{meetingTime(order)}</strong>} />
      <DebouncedTapArea
        data-small
        className={styles.link}
        onTap={() => navigator.push(RouteTable.protocolPage, { protocolType: ProtocolType.Cancel })}
      >
        了解迟到导致取消政策
      </DebouncedTapArea>
    </section>
  )
}

/** `early` minutes before the shoot: 07月04日上午09时15分. */
function meetingTime({ begin_datetime, early }: OrderDetail): string {
  // A shoot at 09:45 with `early` 30 gives 09时15分. If no time comes back, the row keeps its label
  // and stays empty.
  const time = DateUtil.minutesBefore(begin_datetime, early)
  if (!time) return ''
  return `${formatChineseDate(time, DateFormat.ZH_MONTH_DAY)}${DateUtil.amPmText(time)}`
}
