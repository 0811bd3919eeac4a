import { useRef, useState } from 'react'
import { requireLogin, useWayBack } from '@/auth/requireLogin'
import { EntryDeletedEvent, eventBus, WorksChangedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { nonOrderTypes } from '@/media/upload/ImageUploadService'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import type { CircleItem } from '@/models/entries/CircleItem'
import { SharePanel } from '@/share/SharePanel'
import { AppImages } from '@/ui/AppImages'
import { FloatingBack } from '@/ui/bars/FloatingBack'
import { Text } from '@/ui/Text'
import { CollapsingTabs } from '@/ui/visual/CollapsingTabs'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabs } from '@/ui/visual/TabController'
import { fetchOneCircle } from '@/works/circleRequests'
import { openCircle } from '@/works/openCircle'
import styles from './CircleDetailPage.module.css'
import { CircleWorksList } from './CircleWorksList'
import { CircleChangedEvent, toggleMembership } from './toggleMembership'

interface CircleDetailPageProps {
  model: CircleItem
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/exploreCircleDetail': CircleDetailPageProps
  }
}

/** The page of a circle: description, membership and works. */
export function CircleDetailPage({ model }: CircleDetailPageProps) {
  const circle = useCircle(model)
  const scroller = useRef<HTMLDivElement>(null)
  const tabs = useTabs()
  useWayBack(() => openCircle(model.circle_name ?? ''))
  return (
    <>
      <CollapsingTabs
        tabs={tabs}
        scroller={scroller}
        header={<CircleHeader circle={circle} />}
        row={
          <>
            <RoundUnderlineTabIndicator tabs={tabs} titles={['最新', '最热']} className={styles.tabs} />
            <TransferStatusView queue={UploadImageTaskManager.instance} types={nonOrderTypes} />
          </>
        }
      >
        <CircleWorksList circle={circle} status={1} scroller={scroller} />
        <CircleWorksList circle={circle} status={0} scroller={scroller} />
      </CollapsingTabs>
      <FloatingBack />
    </>
  )
}

/** The latest record of the circle. It may be joined, left or changed on this page, or on another one that has a record of its own. */
function useCircle(model: CircleItem): CircleItem {
  const [{ circle }, show] = useState({ circle: model })
  useEvent(CircleChangedEvent, ({ circle: changed }) => {
    if (changed.circle_name === model.circle_name) show({ circle: changed })
  })
  const countAgain = async () => {
    const counted = await fetchOneCircle(model.circle_name ?? '')
    if (counted && counted.circle_name === model.circle_name) eventBus.fire(new CircleChangedEvent(counted))
  }
  useEvent(EntryDeletedEvent, countAgain)
  useEvent(WorksChangedEvent, countAgain)
  return circle
}

function CircleHeader({ circle }: { circle: CircleItem }) {
  const { circle_name, desc, num, count, imgs, in_circles } = circle
  const isMember = in_circles === '1'
  const picture = imgs?.[0]
  return (
    <header className={styles.header}>
      {picture && (
        <div className={styles.picture}>
          <NetworkImageView address={picture.img_url} imageType={QVImageType.nomal} width={375} height={320} />
        </div>
      )}
      <DebouncedTapArea
        data-small
        className={styles.share}
        aria-label="分享"
        onTap={() => requireLogin(() => SharePanel.share(circle))}
      >
        <img src={AppImages.circleShareWhite} alt="" />
      </DebouncedTapArea>
      <h1 className={styles.name}>{circle_name}</h1>
      <div className={styles.about}>
        <div>
          {desc && <Text size={13}>{desc}</Text>}
          <Text size={12}>{`${count || 0}张作品  ${num || 0}人参加星球`}</Text>
        </div>
        <DebouncedTapArea
          data-small
          className={styles.membership}
          aria-pressed={isMember}
          onTap={() => toggleMembership(circle)}
        >
          {isMember ? '退出' : '加入'}
        </DebouncedTapArea>
      </div>
    </header>
  )
}
