import { TopBar, type TopBarProps } from './TopBar'

/** The high bar, 56 high, with room for a search field or a title of two lines. */
export const TitleBar = (props: TopBarProps) => <TopBar {...props} tall />
