import { type RefObject, useState } from 'react'
import { oneAtATime } from '@/core/oneAtATime'
import { rememberPlace } from '@/core/rememberPlace'
import { AppImages } from '@/ui/AppImages'
import { showOverlay } from '@/ui/dialogs/showOverlay'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { keyboardGone } from '@/ui/visual/keyboardGone'
import { type ArticleEditorItem, ArticleInputType, type ArticlePublishBloc } from './ArticlePublishBloc'
import { pickBlockImages } from './pickBlockImages'
import styles from './RichEditorActions.module.css'

interface RichEditorActionsProps {
  bloc: ArticlePublishBloc
  block: ArticleEditorItem
  /** What the menu points at. */
  anchor: RefObject<HTMLElement | null>
  className?: string
}

/** The button beside a block that opens its menu. */
export function RichEditorActions({ bloc, block, anchor, className }: RichEditorActionsProps) {
  const [run] = useState(oneAtATime)
  const actions = {
    插入标题: (place: number) => bloc.insert(place + 1, { kind: ArticleInputType.subtitle }),
    插入内文: (place: number) => bloc.insert(place + 1, { kind: ArticleInputType.content }),
    插入图片: (place: number) => pickBlockImages(bloc, place),
    删除: () => bloc.remove(block),
  }
  const open = async () => {
    const isHere = rememberPlace()
    // Wait until the keyboard has closed: it moves the block, and the menu would point at the wrong place.
    await keyboardGone(anchor.current)
    const target = anchor.current?.getBoundingClientRect()
    if (!target || !isHere()) return
    const menu = (close: () => void) => (
      <PagedPopupMenu
        target={target}
        items={Object.keys(actions)}
        onSelect={(item) => {
          close()
          actions[item as keyof typeof actions](bloc.indexOf(block))
        }}
      />
    )
    showOverlay(menu, { label: '编辑', scrim: 'none', closesOnTap: 'outside' })
  }
  return (
    <button type="button" data-small className={className} aria-label="编辑" onClick={() => run(open)}>
      <img src={AppImages.userCenterShare} alt="" />
    </button>
  )
}

interface PagedPopupMenuProps {
  /** In pixels of the screen. */
  target: DOMRect
  items: readonly string[]
  onSelect: (item: string) => void
}

/** The menu of a block: a black bar above it with an arrow, or below it if there is no room above. */
function PagedPopupMenu({ target, items, onSelect }: PagedPopupMenuProps) {
  const { width, screenHeight } = ScreenMetrics
  const [inset, height] = [width(5), width(60)]
  const isBelow = target.top + inset < width(180)
  // Only a part of a high block may be visible: keep the menu on the screen.
  const top = isBelow ? Math.min(target.bottom - inset, screenHeight - height - width(8)) : target.top + inset - height
  return (
    <div className={styles.menu} style={{ top }}>
      {isBelow && <PopupArrowPainter pointsUp />}
      <div className={styles.bar}>
        {items.map((item) => (
          <button key={item} type="button" onClick={() => onSelect(item)}>
            {item}
          </button>
        ))}
      </div>
      {!isBelow && <PopupArrowPainter />}
    </div>
  )
}

function PopupArrowPainter({ pointsUp = false }: { pointsUp?: boolean }) {
  return (
    <svg viewBox="0 0 20 10" className={styles.arrow} aria-hidden="true">
      <path d={pointsUp ? 'M10 0 0 10h20z' : 'M10 10 0 0h20z'} />
    </svg>
  )
}
