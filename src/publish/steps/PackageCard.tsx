/*
 * Draws the form of one photo package: its name, its shooting time and a list of number fields.
 * The card holds no state; values come from `item`, and each edit is reported to the parent with
 * the card's place and the field's key. The parent must then pass a new `item`, because the
 * memoized card compares props by identity and would not show a change made inside the old object.
 */
import { CloseCircleFill } from 'antd-mobile-icons'
import { memo, type ReactNode } from 'react'
import { longest } from '@/agreed/limits'
import { commissionPercent, firstOrderShare } from '@/agreed/prices'
import type { SeriesPackage } from '@/models/series/SeriesPageRecord'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { missingInPackage, type PackageKey } from '@/publish/packageRules'
import { colors } from '@/ui/colors'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import styles from './PackageCard.module.css'

/**
 * Indexed by the place of a card, which counts from 0.
 */
const numerals = '一二三四五六七八'

/** Only prices (`isPrice`) have a keyboard with a decimal point. */
const fields: { key: PackageKey; label: string; unit: string; isPrice?: boolean; below?: string }[] = [
  {
    key: 'basic_price',
    label: '价格',
    unit: '元',
    isPrice: true,
    below: `平台收取${commissionPercent}%服务佣金，新客首单享${firstOrderShare}`,
  },
  { key: 'extra_refinement_per_price', label: '精修加片', unit: '元/张', isPrice: true },
  { key: 'negative_numbers', label: '底片数量', unit: '张' },
  { key: 'refinement_numbers', label: '精修数量', unit: '张' },
  { key: 'video_long', label: '视频花絮', unit: '秒' },
  { key: 'suit_numbers', label: '服装套系', unit: '套' },
  { key: 'people_numbers', label: '拍摄人数', unit: '人' },
]

/**
 * Days and hours share one row, so each is held to 5 characters instead of the usual 15.
 */
const lengthLook = { longest: 5 }

interface PackageCardProps {
  item: SeriesPackage
  place: number
  marksMissing: boolean
  /**
   * The place is an argument so that one function can serve all cards. It should keep its identity
   * between renders, as should onRemove: a new function each time would make every card redraw in
   * spite of memo.
   */
  onType: (place: number, key: PackageKey, text: string) => void
  onRemove: (place: number) => void
}

/** Memoized: if each letter redrew all four packages, typing would lag on a slow phone. */
export const PackageCard = memo(function PackageCard({
  item,
  place,
  marksMissing,
  onType,
  onRemove,
}: PackageCardProps) {
  // Place 2 gives 套餐三. From place 8 on the numerals run out and the title uses digits, starting
  // with 套餐9.
  const title = `套餐${numerals[place] ?? place + 1}`
  // Inside this function `longest` is the option, a number, and hides the imported table of
  // limits. The name field further down is outside it and reads the table.
  const input = (key: PackageKey, label: string, { isPrice = false, longest = 15 } = {}) => (
    <AppTextField
      value={item[key] ?? ''}
      onChange={(text) => onType(place, key, text)}
      kind={isPrice ? TextInputKind.decimal : TextInputKind.number}
      label={label}
      size={15}
      color={colors.dark}
      maximumLength={longest}
      align="right"
      showDivider={false}
      isPlain
    />
  )
  // Nothing is marked until the parent asks for it. Days and hours are alternatives, and their
  // shared row looks only for 'shoot_day'.
  const missing = marksMissing ? missingInPackage(item) : []
  return (
    <section className={styles.card} aria-label={title}>
      <h2 className={styles.title}>{title}</h2>
      {place > 0 && (
        <button
          type="button"
          data-small
          className={styles.remove}
          aria-label={`删除${title}`}
          onClick={() => {
            // The card disappears with its fields, so the keyboard is closed first. The first
            // card, at place 0, has no such button, so one package stays.
            closeKeyboard()
            onRemove(place)
          }}
        >
          <CloseCircleFill />
        </button>
      )}
      <Row label="套餐名称" isMissing={missing.includes('package_title')}>
        <AppTextField
          value={item.package_title ?? ''}
          onChange={(text) => onType(place, 'package_title', text)}
          hint="请输入不要超过15个字"
          label="套餐名称"
          size={14}
          color={colors.dark}
          maximumLength={longest.packageTitle}
          align="right"
          showDivider={false}
          isPlain
        />
      </Row>
      <Row label="拍摄时间" note="二选一填写" isMissing={missing.includes('shoot_day')}>
        <span className={styles.length}>{input('shoot_day', '拍摄天数', lengthLook)}</span>天
        <span className={styles.length}>{input('shoot_hour', '拍摄小时数', lengthLook)}</span>小时
      </Row>
      {fields.map(({ key, label, unit, isPrice, below }) => (
        <Row key={key} label={label} below={below} isMissing={missing.includes(key)}>
          {input(key, label, { isPrice })}
          <span className={styles.unit}>{unit}</span>
        </Row>
      ))}
    </section>
  )
})

interface RowProps {
  label: string
  note?: string
  below?: string
  isMissing: boolean
  children: ReactNode
}

/**
 * A missing answer changes only the look of the label; the field itself stays the same.
 */
const Row = ({ label, note, below, isMissing, children }: RowProps) => (
  <div className={styles.row}>
    <span className={isMissing ? styles.missing : styles.label}>
      {label}
      {note && <small>{note}</small>}
    </span>
    {children}
    {below && <p>{below}</p>}
  </div>
)
