/*
 * Shows the list rows of the app: people, settings, facts of an order, payment choices, tags and
 * avatars. Most of it is fixed elements made once at load, and small functions such as `entry` and
 * `counter` keep rows of one kind alike. Only `PersonRow` and `Payments` hold state, so following
 * and choosing a payment respond to taps while the other handlers do nothing.
 */
import { useState } from 'react'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { AvatarWithBadge } from '@/ui/rows/AvatarWithBadge'
import { KeptChangesRow } from '@/ui/rows/KeptChangesRow'
import { LabelValueRow } from '@/ui/rows/LabelValueRow'
import { InfoListTile, RowTile } from '@/ui/rows/RowTile'
import { SelectableIconRow } from '@/ui/rows/SelectableIconRow'
import { TagWrap } from '@/ui/rows/TagWrap'
import { TappableSpanText } from '@/ui/rows/TappableSpanText'
import { TitleSubtitleText } from '@/ui/rows/TitleSubtitleText'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import type { SceneGroup } from '../Scene'
import { States } from '../States'
import styles from './rows.module.css'

const nothing = () => {}

/**
 * The last three characters of the username pick the picture: `100000201` gives `face-201.jpg`. A
 * new person therefore needs a username whose ending matches a seed picture.
 */
const face = (username: string) => (
  <NetworkImageView
    address={`files/seed/face-${username.slice(-3)}.jpg`}
    imageType={QVImageType.head_circle_100}
    width={50}
  />
)

interface Person {
  username: string
  nickname: string
  about?: string
  follows?: boolean
}

/**
 * Covers the cases a row must handle: one person already followed, one with a long name and text,
 * and one with no `about`, whose row gets an undefined subtitle.
 */
const people: Person[] = [
  { username: '100000201', nickname: '林见鹿', about: '杭州 · 日系胶片 · 328位客人约过', follows: true },
  { username: '100000205', nickname: '江小满', about: '厦门 · 海边旅拍' },
  {
    username: '100000305',
    nickname: '米粒妈妈和她的大耳朵小狗',
    about: '周末带着小狗去拍照，喜欢逆光、草地和一切毛茸茸的东西',
  },
  { username: '100000306', nickname: '方圆' },
  { username: '100000204', nickname: '许南乔', about: '北京 · 新中式与胡同纪实' },
]

function PersonRow({ username, nickname, about, follows = false }: Person) {
  // `follows` only sets the first value. After that each row keeps its own state, so following one
  // person changes no other row.
  const [isOn, setOn] = useState(follows)
  const button = (
    <PillButton width={70} size={11} color={isOn ? colors.secondary : colors.main} onTap={() => setOn(!isOn)}>
      {isOn ? '取消关注' : '关注'}
    </PillButton>
  )
  return <InfoListTile leading={face(username)} title={nickname} subtitle={about} trailing={button} onTap={nothing} />
}

/**
 * One element shared by all entries, which works because React elements are never changed after
 * they are made.
 */
const arrow = <img className={styles.arrow} src={AppImages.rightArrow} alt="" />

/**
 * Without a `value` the `Text` is still rendered, with no content, and the arrow follows it as in
 * the other entries.
 */
const entry = (text: string, value?: string) => (
  <RowTile
    className={styles.entry}
    leading={text}
    trailing={
      <>
        <Text size={12} color={colors.tertiary}>
          {value}
        </Text>
        {arrow}
      </>
    }
    onTap={nothing}
  />
)

/**
 * `as const` makes each pair a fixed tuple, so `title` and `icon` can be destructured with exact
 * types. The title is also the key and the chosen value, so it must be unique.
 */
const payments = [
  ['支付宝', AppImages.paymentAlipay],
  ['微信支付', AppImages.paymentWechat],
  ['银联支付', AppImages.paymentUnion],
] as const

function Payments() {
  // Holds one title, so just one row can be selected. The type is widened to `string`; tapping
  // 微信支付 stores that title, and the comparison turns the other two rows off.
  const [chosen, choose] = useState<string>('支付宝')
  return payments.map(([title, icon]) => (
    <SelectableIconRow key={title} icon={icon} title={title} selected={title === chosen} onTap={() => choose(title)} />
  ))
}

const price = (text: string) => (
  <Text size={20} weight="bold" color={colors.main}>
    {text}
  </Text>
)

/**
 * The amounts are fixed texts that agree with each other: 10% off 899 is 89.90, which leaves
 * 809.10. Nothing computes them, so change all three together. The last row has no `value` and
 * shows its price as `trailing`.
 */
const orderFacts = (
  <div className={styles.facts}>
    <LabelValueRow size={13} label="订单编号：" value="202605020001371" onCopyTap={nothing} />
    <LabelValueRow size={13} label="下单时间：" value="2026-05-02 10:12" />
    <LabelValueRow size={13} label="支付方式：" value="支付宝" />
    <LabelValueRow size={13} label="套餐费用：" value="899元" />
    <LabelValueRow
      size={13}
      label="优惠活动："
      value="首单9折特惠"
      trailing={<Text color={colors.green}>-￥89.90</Text>}
    />
    <LabelValueRow size={13} label="支付金额：" trailing={price('¥809.10元')} />
  </div>
)

/**
 * The address is passed as the label, with no value, so the long text takes the label's place.
 * Copying and opening the map have separate handlers.
 */
const place = (
  <div className={styles.facts}>
    <LabelValueRow label="集合地点" />
    <LabelValueRow
      size={13}
      label="浙江省杭州市西湖区北山街84号断桥残雪石碑旁的白色售票亭"
      onCopyTap={nothing}
      trailing={<Text color={colors.main}>在导航地图打开</Text>}
      onTrailingTap={nothing}
    />
  </div>
)

/**
 * Stretches one side at a time: first a long label with a short value, then a short label with a
 * long value and a plain string as `trailing`.
 */
const longFacts = (
  <div className={styles.facts}>
    <LabelValueRow size={13} label="加购的精修照片与相册制作费用（含运费和包装）：" value="329元" />
    <LabelValueRow
      size={13}
      label="服务项目："
      value="杭州西湖日落旅拍，含两套服装、妆发和三十张精修"
      trailing="详情"
    />
  </div>
)

const counter = (title: string, caption: string) => (
  <TitleSubtitleText title={title} caption={caption} gap={2} onTap={nothing} />
)

/**
 * Stored without the `#`, which both tag components add through `prefix`. The last tag is much
 * longer than the others, to show how uneven widths wrap.
 */
const tags = ['日系', '西湖', '胶片写真', '逆光', '一个人也要好好拍照']

/**
 * In the untappable text, `itemColors` goes with `items` by position: the second of three, the
 * name of the series, gets the main color. Keep both arrays the same length.
 */
export const group: SceneGroup = {
  title: '列表行',
  scenes: [
    {
      name: 'InfoListTile',
      height: 360,
      view: (
        <div className={styles.page}>
          {people.map((person) => (
            <PersonRow key={person.username} {...person} />
          ))}
        </div>
      ),
    },
    {
      name: 'RowTile',
      height: 370,
      view: (
        <div className={styles.page}>
          <KeptChangesRow onDrop={nothing} />
          <div className={styles.counters}>
            {counter('1.2万+', '获赞')}
            {counter('86', '关注')}
            {counter('3408', '粉丝')}
          </div>
          {entry('账号与安全')}
          {entry('消息通知', '已开启')}
          {entry('隐私设置')}
          {entry('关于我们', '3.0.9')}
        </div>
      ),
    },
    {
      name: 'LabelValueRow',
      height: 530,
      view: <States of={{ 订单信息: orderFacts, 地址很长: place, 名称很长: longFacts }} />,
    },
    {
      name: 'SelectableIconRow',
      height: 320,
      view: (
        <States
          wide
          of={{
            支付方式: <Payments />,
            没有图标: <SelectableIconRow title="行程有变，需要改期" selected={false} onTap={nothing} />,
          }}
        />
      ),
    },
    {
      name: '标签与头像',
      height: 425,
      view: (
        <States
          of={{
            TagWrap: <TagWrap items={tags} prefix="#" />,
            TappableSpanText: <TappableSpanText items={tags} prefix="#" gap onTap={nothing} />,
            不可点: (
              <TappableSpanText
                items={['您的订单', '西湖日系胶片写真', '已由摄影师确认，请按时到达集合地点。']}
                size={13}
                itemColors={[colors.text, colors.main, colors.text]}
              />
            ),
            AvatarWithBadge: (
              <>
                <AvatarWithBadge photo="files/seed/face-201.jpg" badge="4.9" />
                <AvatarWithBadge photo="files/seed/face-301.jpg" badge="98" />
                <AvatarWithBadge photo="files/seed/face-303.jpg" />
                <AvatarWithBadge photo="" badge="5.0" />
              </>
            ),
          }}
        />
      ),
    },
  ],
}
