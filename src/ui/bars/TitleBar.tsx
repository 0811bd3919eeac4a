import type { ReactNode } from 'react'
import { TopBar, type TopBarProps } from './TopBar'

interface TitleBarProps extends TopBarProps {
  /** In place of the title, as wide as there is room: a search field. */
  middle?: ReactNode
  /** Under the bar's row. */
  bottom?: ReactNode
}

/** The high bar, 56 high, with room for a search field or a title of two lines. */
export const TitleBar = (props: TitleBarProps) => <TopBar {...props} tall />
