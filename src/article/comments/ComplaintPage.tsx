/*
 * Collects reasons and an optional description, and posts them as one complaint. The reasons are
 * kept as number strings, which serve as button keys, as pressed state and as the value sent.
 * Submitting is possible once a reason is chosen. The page closes itself after a success, but
 * stays open with its input after a refusal.
 */
import { useState } from 'react'
import { charactersOf } from '@/agreed/characters'
import { longest } from '@/agreed/limits'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { ApiClient } from '@/net/ApiClient'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { PillButton } from '@/ui/controls/PillButton'
import { LoadState, StatusDialog } from '@/ui/dialogs/StatusDialog'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './ComplaintPage.module.css'

interface ComplaintPageProps {
  nid?: string
  /** The id of a story. Its `nid` is then the id of the series. */
  story_id?: string
  type?: string
  /** The author. */
  toUserName?: string
}

/**
 * Adds this route to the navigator's argument types, so that the path and its props are checked
 * together.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/homeComplaintPage': ComplaintPageProps
  }
}

/** The server gets their numbers, from 1: never change the order. */
const reasons = ['垃圾营销', '涉黄信息', '人身攻击', '有害信息', '内容抄袭', '违法信息', '虚假数据', '其他']

/** Tells the staff what is wrong with an entry. */
export function ComplaintPage({ nid, story_id, type, toUserName }: ComplaintPageProps) {
  // Keys in the order in which they were tapped, not in the order of the buttons.
  const [chosen, setChosen] = useState<readonly string[]>([])
  const [text, setText] = useState('')
  // Only typed text counts as input worth asking about; chosen reasons alone don't.
  const leave = useAskedBack(text !== '')

  // Builds a new array each time, since React would ignore a changed array with the same identity.
  // From ['1', '3'], tapping '1' gives ['3'], and tapping it again gives ['3', '1'].
  const toggle = (key: string) =>
    setChosen(chosen.includes(key) ? chosen.filter((other) => other !== key) : [...chosen, key])

  const submit = async () => {
    closeKeyboard()
    // Must be taken before the request: the user may leave while it runs, and the pop below would
    // then close a different page.
    const isHere = rememberPlace()
    StatusDialog.show()
    const complaint = {
      to_username: toUserName,
      complain_text: text,
      complain_choose: chosen.join(','),
      type,
      nid,
      story_id,
    }
    const response = await ApiClient.post('/main/complain/', complaint)
    // Runs for both outcomes, because the dialog opened above has to be closed either way.
    StatusDialog.close(
      response.ok
        ? { text: '提交成功', state: LoadState.completed }
        : { text: response.reasonOr('提交失败'), state: LoadState.failed },
    )
    if (response.ok && isHere()) navigator.pop()
  }

  return (
    <PageScaffold bar={<TitleBar title="投诉" onBack={leave} />} scrolls>
      <div className={styles.form}>
        <div className={styles.reasons}>
          {reasons.map((reason, index) => {
            // The first reason has index 0 and key '1', the last has index 7 and key '8'.
            const key = String(index + 1)
            return (
              <button
                key={key}
                type="button"
                data-small
                className={styles.reason}
                aria-pressed={chosen.includes(key)}
                onClick={() => toggle(key)}
              >
                {reason}
              </button>
            )
          })}
        </div>
        <h2 className={styles.caption}>
          举报描述
          <span>
            {charactersOf(text).length}/{longest.statement}
          </span>
        </h2>
        <div className={styles.text}>
          <AppTextField
            kind={TextInputKind.multiline}
            value={text}
            onChange={setText}
            hint="提供更多信息有助于举报快速处理~"
            size={15}
            lines={99}
            height={145}
            maximumLength={longest.statement}
            showDivider={false}
          />
        </div>
        <PillButton
          width={75}
          height={25}
          className={styles.submit}
          color={chosen.length > 0 ? colors.main : colors.faint}
          onTap={chosen.length > 0 ? submit : undefined}
        >
          提交
        </PillButton>
      </div>
    </PageScaffold>
  )
}
