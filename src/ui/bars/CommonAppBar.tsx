import type { ReactNode } from 'react'
import { TopBar, type TopBarProps } from './TopBar'

interface CommonAppBarProps extends TopBarProps {
  /** White arrow and texts, for a dark ground. */
  light?: boolean
  /** In place of the title, as wide as there is room: tabs. */
  middle?: ReactNode
  /** Under the bar's row: a progress, tabs. */
  bottom?: ReactNode
}

/** The low bar, 44 high. */
export const CommonAppBar = (props: CommonAppBarProps) => <TopBar {...props} />
