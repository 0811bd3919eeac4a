import { TopBar, type TopBarProps } from './TopBar'

/** The low bar, 44 high. */
export const CommonAppBar = (props: TopBarProps) => <TopBar {...props} />
