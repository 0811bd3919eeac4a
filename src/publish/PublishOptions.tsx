import type { ReactNode } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useLatest } from '@/core/useLatest'
import type { StaffCandidate } from '@/models/StaffCandidate'
import { closeKeyboard } from '@/platform/closeKeyboard'
import type { LocationResult } from '@/platform/map/LocationResult'
import { AppImages } from '@/ui/AppImages'
import { TagWrap } from '@/ui/rows/TagWrap'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { type PublishExtras, placeExtras } from './PublishExtras'
import styles from './PublishOptions.module.css'

/** The name of a chosen place, for each kind of entry. */
const placeNames = {
  article: ({ address, title = '' }: LocationResult) => address || title,
  post: ({ title = '' }: LocationResult) => title,
  work: ({ city = '', title = '' }: LocationResult) => `${city}${title}`,
}

interface PublishOptionsProps {
  extras: PublishExtras
  onChange: (part: Partial<PublishExtras>) => void
  /** For an article, chosen tags and friends stand in their rows, not below them. */
  kind?: keyof typeof placeNames
  /** More rows, above that of the friends. */
  children?: ReactNode
}

/** Rows to choose the tags, the place and the mentioned friends of an entry. */
export function PublishOptions({ extras, kind = 'work', children, ...props }: PublishOptionsProps) {
  const isCompact = kind === 'article'
  const isPost = kind === 'post'
  const { tags = [], friends = [], place_name } = extras
  // Avoids a stale closure: the phone's location may arrive while the user chooses on another page, and must not be overwritten.
  const onChange = useLatest(props.onChange)
  const names = friends.map(({ nickname = '' }) => nickname)

  const chooseTags = async () => {
    closeKeyboard()
    const chosen = await navigator.push(RouteTable.chooseTagsPage, { tags })
    if (Array.isArray(chosen)) onChange({ tags: chosen })
  }
  const choosePlace = async () => {
    closeKeyboard()
    const place = await navigator.push(RouteTable.addPlacePage)
    if (place) onChange(placeExtras({ ...place, title: placeNames[kind](place) }))
  }
  const chooseFriends = async () => {
    closeKeyboard()
    const chosen = await navigator.push(RouteTable.customerFriendPage, { list: friends })
    if (Array.isArray(chosen)) onChange({ friends: chosen as StaffCandidate[] })
  }

  const tagText = isCompact ? tags.map((tag) => `#${tag}`).join('  ') : ''
  const friendText = isCompact ? names.map((name) => `@${name}`).join('  ') : ''
  return (
    <div className={styles.options}>
      <PublishOptionRow
        icon="#"
        title="添加标签"
        value={tagText || '参与话题可让基于话题搜索的人迅速找到你'}
        isLarge={tagText !== ''}
        onTap={chooseTags}
      />
      {!isCompact && tags.length > 0 && <TagWrap items={tags} />}
      <PublishOptionRow
        icon={<img src={AppImages.appraiseAddress} alt="" />}
        title="添加地点"
        value={isPost && place_name === undefined ? '' : place_name || '添加地点可让基于地理位置搜索的人迅速找到你'}
        isLarge={isCompact && Boolean(place_name)}
        onTap={choosePlace}
      />
      {children}
      <PublishOptionRow icon="@" title="好友" value={friendText} isLarge={isCompact} onTap={chooseFriends} />
      {!isCompact && names.length > 0 && <TagWrap items={names} prefix={isPost ? '' : '@'} />}
    </div>
  )
}

interface PublishOptionRowProps {
  icon: ReactNode
  title: string
  value?: string
  /** Larger letters, for a chosen value. Hints are small. */
  isLarge?: boolean
  onTap: () => void
}

export function PublishOptionRow({ icon, title, value, isLarge, onTap }: PublishOptionRowProps) {
  return (
    <DebouncedTapArea className={styles.row} onTap={onTap}>
      <span className={styles.icon}>{icon}</span>
      {title}
      <span className={styles.value} data-large={isLarge || undefined}>
        {value}
      </span>
      <img src={AppImages.rightArrow} alt="" className={styles.arrow} />
    </DebouncedTapArea>
  )
}
