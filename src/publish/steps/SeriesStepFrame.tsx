import { CloseCircleFill } from 'antd-mobile-icons'
import type { ReactNode, RefObject } from 'react'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { UploadQueue } from '@/media/upload/UploadImageTaskManager'
import { progressOf } from '@/publish/seriesSteps'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './SeriesStepFrame.module.css'
import type { SeriesStepWork } from './useSeriesStep'

interface SeriesStepFrameProps {
  work: SeriesStepWork
  title?: string
  /** What stands in the banner when something is missing. */
  warning?: ReactNode
  /** An extra check before 下一步 or 保存. It shows by itself what is wrong. */
  mayGoOn?: () => boolean
  /** The same for 保存并退出. */
  mayExit?: () => boolean
  /** Of the button 下一步 or 保存. */
  buttonWidth?: number
  /** Replaces that button. */
  bottom?: ReactNode
  /** Gets the element that scrolls. */
  body?: RefObject<HTMLElement | null>
  children: ReactNode
}

/** The frame of each step of the editor: the progress, a warning if something is missing, and the button to the next step. */
export function SeriesStepFrame({ work, title, warning, bottom, body, children, ...looks }: SeriesStepFrameProps) {
  const { step, isNew } = work
  const { mayGoOn = () => true, mayExit = () => true, buttonWidth = 90 } = looks
  const back = useAskedBack(work.isChanged)
  const leave = (
    <button type="button" data-small className={styles.leave} onClick={() => mayExit() && work.saveAndExit()}>
      保存并退出
    </button>
  )
  return (
    <PageScaffold
      bar={
        <CommonAppBar
          title={title ?? step.title}
          onBack={back}
          actions={isNew && leave}
          bottom={<progress className={styles.progress} value={progressOf(step)} aria-label="进度" />}
        />
      }
      bottom={
        <>
          {/* Below the form, because it appears and disappears while the user types: above, it would move the text. */}
          {isNew && <TransferStatusView queue={UploadQueue} types={['publishSeries']} />}
          <div className={styles.bottom}>
            {bottom ?? (
              <StyledButton width={buttonWidth} height={32} size={13} onTap={() => mayGoOn() && work.next()}>
                {isNew ? '下一步' : '保存'}
              </StyledButton>
            )}
          </div>
        </>
      }
      body={body}
      scrolls
    >
      {work.showsWarning && <StepWarningBanner text={warning} onClose={work.hideWarning} />}
      {children}
    </PageScaffold>
  )
}

function StepWarningBanner({ text = '请填写所有内容然后继续', onClose }: { text?: ReactNode; onClose: () => void }) {
  return (
    <div className={styles.warning} role="alert">
      <span>{text}</span>
      <button type="button" data-small aria-label="关闭" onClick={onClose}>
        <CloseCircleFill />
      </button>
    </div>
  )
}
