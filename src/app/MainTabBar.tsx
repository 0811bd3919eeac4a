import { useState } from 'react'
import { guestBackgrounds } from '@/auth/guestBackgrounds'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useSubject } from '@/core/useSubject'
import { badges, MainTab, setBadge } from '@/models/mainTabs'
import { AppImages } from '@/ui/AppImages'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './MainTabBar.module.css'

const tabs = [
  { name: '首页', icon: AppImages.tabHome, selectedIcon: AppImages.homeSelect },
  { name: '星球圈子', icon: AppImages.tabExplore, selectedIcon: AppImages.exploreSelect },
  { name: '消息', icon: AppImages.tabMessage, selectedIcon: AppImages.messageSelect },
  { name: '摄影计划', icon: AppImages.tabDestine, selectedIcon: AppImages.destineSelect },
  { name: '我的', icon: AppImages.tabMy, selectedIcon: AppImages.mySelect },
]
/** The tabs that can have a dot. The home page shows news of followed users itself. */
const withDot: readonly number[] = [MainTab.messages, MainTab.orders]

interface MainTabBarProps {
  index: number
  onSwitch: (index: number) => void
}

export function MainTabBar({ index, onSwitch }: MainTabBarProps) {
  const tap = (place: number) => {
    // Inside the tab, new items stay marked.
    if (withDot.includes(place)) setBadge(place, 0)
    onSwitch(place)
  }
  return (
    <nav className={styles.bar}>
      {tabs.map((tab, place) => (
        <MainTabItem key={tab.name} {...tab} index={place} isSelected={place === index} onTap={() => tap(place)} />
      ))}
    </nav>
  )
}

interface MainTabItemProps {
  name: string
  icon: string
  selectedIcon: string
  index: number
  isSelected: boolean
  onTap: () => void
}

function MainTabItem({ name, icon, selectedIcon, index, isSelected, onTap }: MainTabItemProps) {
  const hasNews = useSubject(badges, (badges) => Number(badges[index]) > 0)
  const showsDot = hasNews && withDot.includes(index)
  return (
    <button
      type="button"
      className={styles.item}
      aria-label={name}
      aria-current={isSelected ? 'page' : undefined}
      onClick={onTap}
    >
      {/* Both icons load at once, so that none is missing when the user changes tabs offline. */}
      <img src={icon} alt="" hidden={isSelected} />
      <img src={selectedIcon} alt="" hidden={!isSelected} />
      {showsDot && <span className={styles.dot} role="status" aria-label="有新消息" />}
    </button>
  )
}

const prompts: Record<number, { title: string; text: string } | undefined> = {
  1: { title: '星球圈子', text: '注册并登录，查找关注感兴趣的摄影圈子！' },
  2: { title: '我的消息', text: '注册并登录，来跟摄影师一对一交流吧！' },
  3: { title: '我的摄影计划', text: '注册并登录，来预约超人气网红摄影师吧！' },
  4: { title: '我的主页', text: '注册并登录，开启全球摄影打卡之路吧！' },
}

/** Shown to guests in place of all tabs but the first. */
export function LoginPromptView({ index }: { index: number }) {
  const [background] = useState(guestBackgrounds.any)
  const prompt = prompts[index]
  return (
    <section className={styles.prompt}>
      {background && <NetworkImageView address={background} imageType={QVImageType.none} />}
      <div className={styles.invitation}>
        <h2>{prompt?.title}</h2>
        <p>{prompt?.text}</p>
        <button type="button" data-small onClick={() => navigator.push(RouteTable.loginMobilePage)}>
          登录/注册
        </button>
      </div>
    </section>
  )
}
