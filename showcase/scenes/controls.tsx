/*
 * Shows the small controls, such as buttons, stars, likes, check boxes and switches, in their
 * various states. The controls take their value from outside, so little wrapper components hold it
 * in `useState` and pass the setter back, which lets them be tried out by hand. Each wrapper on
 * the page has its own state, and a reload brings back the starting values. Controls shown just
 * for their looks get `nothing` as their handler or no handler at all.
 */
import { useState } from 'react'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { DotBadgeText } from '@/ui/controls/DotBadgeText'
import { PillButton } from '@/ui/controls/PillButton'
import { CheckboxRow, RoundCheckBox } from '@/ui/controls/RoundCheckBox'
import { StarRatingPainter, StarRatingRow } from '@/ui/controls/StarRatingRow'
import { StyledButton } from '@/ui/controls/StyledButton'
import { type ViewMode, ViewModeSwitch } from '@/ui/controls/ViewModeSwitch'
import { IconCountLabel } from '@/ui/rows/IconCountLabel'
import { Text } from '@/ui/Text'
import { LikeIcon } from '@/ui/visual/LikeIcon'
import type { SceneGroup } from '../Scene'
import { States } from '../States'

const nothing = () => {}

/**
 * Shared by the StyledButton states, so that they differ in nothing but the prop on show.
 */
const main = { width: 268, height: 44, size: 16, onTap: nothing }

/**
 * Several styles can be chosen at once, and the last one can be taken away too, which leaves an
 * empty list.
 */
function StyleChoice() {
  const [chosen, choose] = useState(['日系'])
  // Builds a new array either way, since React skips the update when it is given the same one
  // again. From ['日系'], a tap on 复古 gives ['日系', '复古'], and a second tap on 复古 gives ['日系'] again.
  const flip = (style: string) =>
    choose(chosen.includes(style) ? chosen.filter((other) => other !== style) : [...chosen, style])
  // The component returns a bare array, so each button needs a key; the style names are distinct
  // and serve as such.
  return ['日系', '复古', '胶片', '汉服', '旅拍', '情侣'].map((style) => (
    <StyledButton
      key={style}
      width={77}
      height={28}
      size={12}
      selected={chosen.includes(style)}
      onTap={() => flip(style)}
    >
      {style}
    </StyledButton>
  ))
}

/**
 * The label names what a tap will do, not how things stand: once followed, it offers to stop
 * following.
 */
function FollowButton() {
  const [follows, setFollows] = useState(false)
  return (
    <PillButton
      width={70}
      size={11}
      color={follows ? colors.secondary : colors.main}
      onTap={() => setFollows(!follows)}
    >
      {follows ? '取消关注' : '关注'}
    </PillButton>
  )
}

/**
 * Without `start` the value is undefined until the first tap, which is the state of not having
 * rated yet.
 */
function Rating({ start }: { start?: number }) {
  // The type comes from `start`, so the state may be a number or undefined.
  const [value, setValue] = useState(start)
  return <StarRatingRow value={value} onChanged={setValue} />
}

/**
 * `start` is merely the first value; from then on the box follows its own state.
 */
function Check({ start }: { start: boolean }) {
  const [value, setValue] = useState(start)
  return <CheckboxRow title="我已阅读并同意服务协议" leading value={value} onChanged={setValue} />
}

/**
 * The two uses differ in the first label and in whether labels are shown; the chosen mode is kept
 * separately for each.
 */
function ModeSwitch({ hideLabels, firstLabel }: { hideLabels?: boolean; firstLabel: string }) {
  // The type has to be spelled out: from a bare 0 TypeScript would infer `number`, which is wider
  // than ViewMode.
  const [value, setValue] = useState<ViewMode>(0)
  return <ViewModeSwitch value={value} onChanged={setValue} firstLabel={firstLabel} hideLabels={hideLabels} />
}

/**
 * `count` is the total as it stands at the start, with the user's own like already in it when
 * `start` is true.
 */
function Like({ start = false, count }: { start?: boolean; count: number }) {
  const [liked, setLiked] = useState(start)
  // Booleans turn into 1 or 0, so just a change from the start moves the total. With 328 and no
  // like, a tap gives 328 + 1 - 0 = 329; with 1234 and a like, it first shows 1234 + 1 - 1 = 1234,
  // and a tap takes it to 1233.
  const shown = count + Number(liked) - Number(start)
  return <LikeIcon liked={liked} count={String(shown)} onTap={() => setLiked(!liked)} />
}

/**
 * A plain function, not a component, as it has no state; the numbers come as text and are shown
 * beside the likes.
 */
const counts = (comments: string, shares: string) => (
  <>
    <IconCountLabel icon={AppImages.comment} label="评论" count={comments} onTap={nothing} />
    <IconCountLabel icon={AppImages.share} label="分享" count={shares} onTap={nothing} />
  </>
)

/**
 * Scenes are looked up by name and the first match wins, so a name may occur just once in a group.
 */
export const group: SceneGroup = {
  title: '按钮与标记',
  scenes: [
    {
      name: 'StyledButton',
      height: 570,
      view: (
        <States
          of={{
            平时: <StyledButton {...main}>立刻发布</StyledButton>,
            按下: <StyledButton {...main}>立刻发布</StyledButton>,
            不可用: (
              <StyledButton {...main} enabled={false}>
                立刻发布
              </StyledButton>
            ),
            描边: (
              <StyledButton {...main} outlined>
                预览
              </StyledButton>
            ),
            多选: <StyleChoice />,
          }}
        />
      ),
    },
    {
      name: 'PillButton',
      height: 460,
      view: (
        <States
          of={{
            平时: (
              <>
                <FollowButton />
                <PillButton width={70} color={colors.gold} onTap={nothing}>
                  预约
                </PillButton>
                <PillButton onTap={nothing}>立即更新</PillButton>
              </>
            ),
            按下: (
              <>
                <PillButton width={70} size={11} onTap={nothing}>
                  关注
                </PillButton>
                <PillButton width={70} size={11} outlined onTap={nothing}>
                  删除成员
                </PillButton>
              </>
            ),
            描边: (
              <>
                <PillButton width={50} height={28} size={10} outlined onTap={nothing}>
                  +添加
                </PillButton>
                <PillButton width={40} height={20} size={9} outlined onTap={nothing}>
                  关注
                </PillButton>
                <PillButton width={40} height={20} size={9} outlined color={colors.secondary} onTap={nothing}>
                  已关注
                </PillButton>
              </>
            ),
            文字很长: (
              <PillButton width={120} onTap={nothing}>
                邀请好友一起拍照领优惠
              </PillButton>
            ),
            不可用: <PillButton color={colors.faint}>提交</PillButton>,
          }}
        />
      ),
    },
    {
      name: 'StarRatingRow',
      height: 370,
      view: (
        <States
          of={{
            可打分: <Rating start={3} />,
            还没打分: <Rating />,
            只显示: <StarRatingRow value={4.3} />,
            小星星: (
              <>
                <StarRatingPainter count={4} />
                <Text size={12} color={colors.text}>
                  4.9
                </Text>
              </>
            ),
          }}
        />
      ),
    },
    {
      name: 'LikeIcon',
      height: 300,
      view: (
        <States
          of={{
            没点过: (
              <>
                <Like count={328} />
                {counts('14', '9')}
              </>
            ),
            点过: (
              <>
                <Like count={1234} start />
                {counts('206', '58')}
              </>
            ),
            还没有人: (
              <>
                <Like count={0} />
                {counts('0', '0')}
              </>
            ),
          }}
        />
      ),
    },
    {
      name: '勾选与切换',
      height: 550,
      view: (
        <States
          of={{
            CheckboxRow: (
              <>
                <Check start />
                <Check start={false} />
              </>
            ),
            不可用: (
              <>
                <RoundCheckBox value />
                <RoundCheckBox value={false} />
              </>
            ),
            ViewModeSwitch: <ModeSwitch firstLabel="小图浏览" />,
            只有图标: <ModeSwitch firstLabel="照片墙" hideLabels />,
            DotBadgeText: (
              <>
                <DotBadgeText hasDot>我的预约</DotBadgeText>
                <DotBadgeText>精修影集</DotBadgeText>
              </>
            ),
          }}
        />
      ),
    },
  ],
}
