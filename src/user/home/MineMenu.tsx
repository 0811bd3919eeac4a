/*
 * Shows a sliding menu on an overlay and runs the chosen entry after the overlay has gone. The
 * entries come in groups picked by the signed-in user's localType. A tap on an entry stores it and
 * closes the overlay; the closing callback then opens what was stored. A drag to the left closes
 * the menu without a choice.
 */
import { useDrag } from '@use-gesture/react'
import { useRef } from 'react'
import { AppGlobals } from '@/models/AppGlobals'
import { showOverlay } from '@/ui/dialogs/showOverlay'
import styles from './MineMenu.module.css'
import { type MineEntry, mineEntries } from './mineEntries'

/** In px: a longer drag to the left closes the menu. */
const farEnough = 200

/** The menu of the user's own tab. It slides in; the chosen page opens when the menu has closed. */
export function showMineMenu() {
  // Stays undefined when the menu is closed by a drag or a tap elsewhere, so onClosed then opens
  // nothing.
  let chosen: MineEntry | undefined
  showOverlay(
    (close) => (
      <MineMenu
        groups={mineEntries(AppGlobals.currentUser?.localType)}
        onClose={close}
        onChosen={(entry) => {
          chosen = entry
          close()
        }}
      />
    ),
    { label: '我的', closesOnTap: 'anywhere', onClosed: () => chosen?.open() },
  )
}

interface MineMenuProps {
  groups: MineEntry[][]
  onChosen: (entry: MineEntry) => void
  onClose: () => void
}

function MineMenu({ groups, onChosen, onClose }: MineMenuProps) {
  const panel = useRef<HTMLElement>(null)
  const drag = useDrag(
    ({ movement: [x], last }) => {
      // Movement to the right counts as 0, so the panel never leaves its place on that side: x =
      // 50 gives 0, x = -120 gives -120.
      const offset = Math.min(0, x)
      // On release the offset goes back to 0px, which also returns the panel after a drag that was
      // too short.
      panel.current?.style.setProperty('--offset', `${last ? 0 : offset}px`)
      // Exactly -200 does not close yet; -201 does.
      if (last && offset < -farEnough) onClose()
    },
    { axis: 'x', filterTaps: true },
  )
  return (
    <nav ref={panel} className={styles.panel} {...drag()}>
      <h2>我的</h2>
      {groups.map((group) => (
        <ul key={group[0]?.title}>
          {group.map((entry) => (
            <li key={entry.title}>
              <button type="button" style={{ color: entry.color }} onClick={() => onChosen(entry)}>
                <img src={entry.icon} alt="" />
                {entry.title}
              </button>
            </li>
          ))}
        </ul>
      ))}
    </nav>
  )
}
