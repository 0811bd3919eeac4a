/*
 * Makes the photographer tick each consequence before the save button is enabled, then closes with
 * true. The ticks live only in this page, so opening it again starts from none. The caller gets
 * the answer through navigator.pop and has to change the setting itself.
 */
import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './QuickReserveConfirmPage.module.css'

/**
 * Each text is also its key and its tick mark, so no two may be equal. A text added here must be
 * ticked as well.
 */
const consequences = [
  '您将仅有24小时的时间回复申请',
  '您的摄影服务在搜索结果中的排名将会降低，因此您收到的预订可能会变少',
  '您将失去一些摄影师保障，包括当某笔预订令您感到不放心时可以取消预订而免受处罚',
]

/** The consequences of turning 闪订 off. Closes with true if the photographer has ticked all of them and saves. */
export function QuickReserveConfirmPage() {
  const [ticked, setTicked] = useState<readonly string[]>([])
  // A text is added only if absent, so there are no duplicates and comparing lengths is enough: 3
  // ticks of 3 texts means all.
  const toggle = (text: string) =>
    setTicked(ticked.includes(text) ? ticked.filter((other) => other !== text) : [...ticked, text])
  return (
    <PageScaffold
      scrolls
      bar={<CommonAppBar flat />}
      bottom={
        <div className={styles.bottom}>
          <StyledButton
            width={90}
            height={32}
            enabled={ticked.length === consequences.length}
            secondColor="color-mix(in srgb, var(--color-main) 60%, var(--color-white))"
            onTap={() => navigator.pop(true)}
          >
            保存
          </StyledButton>
        </div>
      }
    >
      <div className={styles.page}>
        <h1>您确认所有客户都发送预订申请吗？</h1>
        <p>请仔细阅读后点击每一项确认：</p>
        {consequences.map((text) => (
          <button key={text} type="button" aria-pressed={ticked.includes(text)} onClick={() => toggle(text)}>
            <span>{text}</span>
            <img src={ticked.includes(text) ? AppImages.radioSelect : AppImages.radioUnselected} alt="" />
          </button>
        ))}
      </div>
    </PageScaffold>
  )
}
