/*
 * Opens a bottom sheet of share targets for a record and carries out the chosen one. A friend in
 * the app leads through the login check to a page for choosing a chat; a WeChat target first asks
 * for a link or a poster; the poster target draws the poster and opens a second sheet on it. That
 * second sheet passes on image files instead of the record. Both sheets are built by `showTargets`
 * and differ in their targets, their callback and the optional poster.
 */
import { requireLogin } from '@/auth/requireLogin'
import { AppLogger } from '@/core/AppLogger'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { showToast } from '@/platform/showToast'
import { QVSharePlatform } from '@/platform/wechatSdk'
import { AppImages } from '@/ui/AppImages'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import { showAppBottomSheet } from '@/ui/dialogs/AppBottomSheet'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { FilePicture } from '@/ui/visual/FilePicture'
import { type PreparedPoster, preparePoster } from './preparePoster'
import styles from './ShareSheet.module.css'
import { isDirectSale, type Shareable, shareContent } from './shareContent'
import { savePoster, WechatShareHelper } from './WechatShareHelper'

const { WX_SESSION, WX_TIMELINE } = QVSharePlatform

/**
 * The keys define `ShareOption`, so a new target needs its title and icon here before a sheet can
 * list it.
 */
const options = {
  friend: { title: '站内好友', icon: AppImages.zhannei },
  [WX_SESSION]: { title: '微信好友', icon: AppImages.shareWechat },
  [WX_TIMELINE]: { title: '朋友圈', icon: AppImages.shareFriend },
  poster: { title: '生成海报', icon: AppImages.shareImage },
  download: { title: '下载海报', icon: AppImages.downloadPoster },
}

/** A target to share to. */
type ShareOption = keyof typeof options

/** Offers the ways to share a record. */
export function showShareSheet(record: Shareable) {
  // 'friend' has to stay first, because direct sales drop it with `slice(1)`.
  const targets: ShareOption[] = ['friend', WX_SESSION, WX_TIMELINE, 'poster']
  const act = (option: ShareOption) => {
    if (option === 'friend') return sendToFriend(record)
    if (option === WX_SESSION || option === WX_TIMELINE) return chooseForm(record, option)
    openPoster(preparePoster(record), (poster) => showPosterSheet(record, poster))
  }
  // Direct sales are for customers outside the app: friends in it find the photographer without a link.
  showTargets('分享', isDirectSale(record) ? targets.slice(1) : targets, act)
}

const sendToFriend = (sharedata: Shareable | File) =>
  requireLogin(() => navigator.push(RouteTable.homeShareChaterSelectPage, { sharedata }))

function chooseForm(record: Shareable, platform: QVSharePlatform) {
  // Draw the poster while the user still chooses.
  const poster = preparePoster(record)
  // The drawing may fail before anyone waits for it, or the user may pick the link and never need
  // it. This empty handler keeps that from becoming an unhandled rejection; `openPoster` awaits
  // the original promise and still gets the error.
  poster.catch(() => {})
  // The answer is a position in this list: 0 is the link, so reordering the entries means changing
  // the check below.
  ActionSheet.showOptions([{ title: '图文链接' }, { title: '海报' }], (index) => {
    if (index === 0) return WechatShareHelper.shareWebPage(shareContent(record, platform), platform)
    openPoster(poster, async (drawn) => {
      const outcome = await WechatShareHelper.shareImage(drawn.forWechat, platform)
      // When the drawing took too long after the tap, the finished poster is shown on its own
      // sheet, where a new tap shares the copy that is now ready.
      if (outcome === 'tooLate') showPosterSheet(record, drawn)
    })
  })
}

/**
 * Handles the failure itself with a log entry and a toast, which is why callers start it without
 * awaiting it.
 */
async function openPoster(poster: Promise<PreparedPoster>, open: (poster: PreparedPoster) => unknown) {
  try {
    await openOnAnswer('poster', () => poster, open, '加载中...')
  } catch (error) {
    AppLogger.error(error, 'openPoster')
    showToast('海报生成失败')
  }
}

function showPosterSheet(record: Shareable, { file, forWechat }: PreparedPoster) {
  const targets: ShareOption[] = isDirectSale(record)
    ? [WX_SESSION, WX_TIMELINE, 'download']
    : ['friend', WX_SESSION, WX_TIMELINE]
  const act = (option: ShareOption) => {
    // A chat in the app gets the full file, WeChat the smaller copy.
    if (option === 'friend') return sendToFriend(file)
    if (option === WX_SESSION || option === WX_TIMELINE) return WechatShareHelper.shareImage(forWechat, option)
    savePoster(file)
  }
  showTargets('海报', targets, act, file)
}

/** The sheet closes with the choice. */
function showTargets(label: string, shown: ShareOption[], act: (option: ShareOption) => unknown, poster?: File) {
  showAppBottomSheet(
    (close) => (
      <div className={poster && styles.posterSheet}>
        {poster && <FilePicture file={poster} alt="海报" className={styles.poster} />}
        <div className={poster ? styles.grid : styles.list}>
          {shown.map((option) => (
            <DebouncedTapArea
              key={option}
              className={styles.target}
              onTap={() => {
                // Closes first, because `act` may open another sheet, a dialog or a page.
                close()
                act(option)
              }}
            >
              <img src={options[option].icon} alt="" />
              {options[option].title}
            </DebouncedTapArea>
          ))}
        </div>
        <button type="button" className={styles.cancel} onClick={close}>
          取消
        </button>
      </div>
    ),
    { label },
  )
}
