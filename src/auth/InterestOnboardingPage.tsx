/*
 * Builds two onboarding pages from one `ChoicePage`. Each page supplies its texts, its next route
 * and a function that lays out an entry around a given check box. `ChoicePage` keeps the chosen
 * indexes, and derives from their number whether the button is enabled and what it says. The
 * button and the skip link both call `goOn`, so the choice affects only whether the button can be
 * tapped.
 */
import { type ReactNode, useState } from 'react'
import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { AppImages } from '@/ui/AppImages'
import { RoundCheckBox } from '@/ui/controls/RoundCheckBox'
import { StyledButton } from '@/ui/controls/StyledButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './InterestOnboardingPage.module.css'

/**
 * The entries have no ids: their indexes, 0 to 19, stand for them in `chosen`.
 */
const entryCount = 20
/**
 * Used for the check and for the button's label, which therefore stay in step.
 */
const leastChosen = 4

/** Lets a new user choose interests. Not in use yet: no page opens it. */
export const InterestOnboardingPage = () => (
  <ChoicePage
    title="选择感兴趣的内容"
    subtitle="以后可随时更改"
    subject="兴趣"
    next={RouteTable.recommendPhotographerPage}
    listClass={styles.tiles}
    entry={(checkBox) => (
      <>
        <span className={styles.picture}>{checkBox}</span>
        古风
      </>
    )}
    entryClass={styles.tile}
  />
)

/** Lets a new user choose photographers to follow. */
export const CameristOnboardingPage = () => (
  <ChoicePage
    title="摄影师推荐"
    subtitle="关注可以查看他们发布的精彩内容"
    subject="摄影师"
    next={RouteTable.mainTabPage}
    listClass={styles.rows}
    entry={(checkBox) => (
      <>
        <img src={AppImages.testHeadimage} alt="" />
        <span className={styles.person}>
          林小满
          <br />
          <span className={styles.quiet}>金牌婚礼摄影师</span>
        </span>
        {checkBox}
      </>
    )}
    entryClass={styles.row}
  />
)

interface ChoicePageProps {
  title: string
  subtitle: string
  /** What is chosen. */
  subject: string
  next: RouteName
  listClass: string | undefined
  entryClass: string | undefined
  /**
   * Receives the finished check box and decides where it goes. It has to render it, since the
   * surrounding label passes its taps on to the control inside.
   */
  entry: (checkBox: ReactNode) => ReactNode
}

/** A choice among sample entries. It is not sent to the server. */
function ChoicePage({ title, subtitle, subject, next, listClass, entryClass, entry }: ChoicePageProps) {
  // Holds each index at most once, because `toggle` removes one that is present. The length is
  // therefore the number of chosen entries.
  const [chosen, setChosen] = useState<readonly number[]>([])
  const isEnough = chosen.length >= leastChosen
  // The predicate is false for every page, so none is kept below the next one and the user can't
  // go back to the onboarding.
  const goOn = () => navigator.pushAndRemoveUntil(next, () => false)
  // Builds a new array each time, since React ignores a state that is the same object. From [0, 1,
  // 2, 3], toggling 1 gives [0, 2, 3], and toggling 5 then gives [0, 2, 3, 5].
  const toggle = (index: number) =>
    setChosen(chosen.includes(index) ? chosen.filter((other) => other !== index) : [...chosen, index])

  // With three chosen, the label of the interests page reads 至少关注4个兴趣（3/4）; from four on it is
  // 下一步.
  const bar = (
    <div className={styles.bar}>
      <StyledButton width={205} height={34} enabled={isEnough} onTap={goOn}>
        {isEnough ? '下一步' : `至少关注${leastChosen}个${subject}（${chosen.length}/${leastChosen}）`}
      </StyledButton>
    </div>
  )
  return (
    <PageScaffold scrolls bottom={bar}>
      <header className={styles.header}>
        <div>
          <h1 className={styles.title}>{title}</h1>
          <p className={styles.quiet}>{subtitle}</p>
        </div>
        <DebouncedTapArea data-small className={styles.quiet} onTap={goOn}>
          跳过
        </DebouncedTapArea>
      </header>
      <div className={listClass}>
        {Array.from({ length: entryCount }, (_, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the samples never change their order
          // biome-ignore lint/a11y/noLabelWithoutControl: the entry holds the check box
          <label key={index} className={entryClass}>
            {entry(<RoundCheckBox value={chosen.includes(index)} onChanged={() => toggle(index)} />)}
          </label>
        ))}
      </div>
    </PageScaffold>
  )
}
