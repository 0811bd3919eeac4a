/*
 * Lets the writer compose a short text with a place, tags and friends, and posts it. The form
 * lives in a draft under one fixed key: it is read when the page opens, and edits go through
 * `change`. Publishing sends the current form together with the draft's own id, and success leaves
 * the page.
 */
import { DateUtil, formatChineseDate } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { integer, record, recordOf, text } from '@/models/decodeRecord'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { LongTextField } from '@/publish/LongTextField'
import { PublishExtras, useCurrentPlace } from '@/publish/PublishExtras'
import { PublishOptions } from '@/publish/PublishOptions'
import { DraftStore } from '@/storage/DraftStore'
import { useDraftForm, usePageDraft } from '@/storage/usePageDraft'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { sendStep } from '@/ui/dialogs/sendStep'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './SaySomethingPage.module.css'

class PostDraft extends recordOf({
  text,
  extras: record(PublishExtras),
  /** Sent as the draft's id, which makes publishing idempotent. */
  begunAt: integer,
}) {
  /**
   * The time in milliseconds at which the draft object is made. It has to stay the same between
   * attempts, because it is what identifies the post when it is sent again.
   */
  override begunAt = Date.now()
}

const thing = 'post'

/**
 * Nothing stored gives a draft decoded from an empty object. Stored data that cannot be decoded
 * gives a new draft, so that the page opens in any case.
 */
function readDraft(): PostDraft {
  try {
    return PostDraft.fromJson(DraftStore.read(thing) ?? {})
  } catch {
    return new PostDraft()
  }
}

/** Publishes a few words, without photos. Not in use yet: no page opens it. */
export function SaySomethingPage() {
  const [post, change, latest] = useDraftForm(thing, PostDraft, readDraft)
  usePageDraft(thing)
  const { text: words = '', extras = new PublishExtras() } = post
  const changeExtras = (part: Partial<PublishExtras>) => change({ extras: PublishExtras.of({ ...extras, ...part }) })
  // The check reads the latest form and not the `extras` of this render, since the place may be
  // found after further edits. An empty name counts as set too; only `undefined` lets the current
  // place in.
  useCurrentPlace(() => latest.current.extras?.place_name !== undefined, changeExtras)

  // Only the text decides: with a place or tags alone, the button merely shows a toast.
  const isEmpty = words === ''
  const leave = useAskedBack(!isEmpty)
  const publish = () => {
    const make_tm = formatChineseDate(DateUtil.now())
    // The place is taken from the form itself, with empty strings where it is missing, while tags
    // and friends come in the form that `request` gives them.
    const { place_name = '', place_lal = '' } = extras
    const { tags, at_friend } = extras.request
    const sent = { make_tm, place_name, place_lal, tags, text: words, at_friend, draft_id: String(post.begunAt) }
    return sendStep({
      send: () => ApiClient.post('/works/up_saysome/', sent),
      text: '正在发布...',
      done: '说说发布成功',
      goOn: () => navigator.pop(),
    })
  }
  return (
    <PageScaffold
      bar={
        <CommonAppBar
          title="说说"
          onBack={leave}
          actions={
            <StyledButton
              width={62}
              height={26}
              size={12}
              color={isEmpty ? colors.faint : colors.main}
              onTap={() => (isEmpty ? showToast('请填写所需信息') : publish())}
            >
              发布
            </StyledButton>
          }
        />
      }
      className={styles.page}
      scrolls
    >
      <div className={styles.text}>
        <LongTextField hint="说点什么…" value={words} onChange={(next) => change({ text: next })} />
      </div>
      <PublishOptions kind="post" extras={extras} onChange={changeExtras} />
    </PageScaffold>
  )
}
