/*
 * Opens dialogs, sheets, menus and toasts, one to a scene, each over the same DemoPage. The table
 * of openers is the source: every entry becomes a scene whose name is its key and whose `open`
 * runs in an effect after the page is mounted. What passes too quickly to be looked at is started
 * again and again.
 */
import { BehaviorSubject } from 'rxjs'
import { showSentOffline } from '@/orders/offerDelivery'
import { showToast } from '@/platform/showToast'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { showAppBottomSheet } from '@/ui/dialogs/AppBottomSheet'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { PopupOverlays } from '@/ui/dialogs/PopupOverlays'
import { SpinnerAnimation } from '@/ui/dialogs/SpinnerAnimation'
import { LoadState, StatusDialog } from '@/ui/dialogs/StatusDialog'
import { Text } from '@/ui/Text'
import { DemoPage } from '../DemoPage'
import type { SceneGroup } from '../Scene'
import styles from './dialogs.module.css'

const long =
  '删除后，这组照片会从你的主页、已加入的圈子和所有人的收藏中消失，评论与点赞也不再保留。已经发给客户的原片不受影响。'

const terms = [
  ['拍摄前 7 天以上', '全额退款，1 至 3 个工作日内退回原支付账户。'],
  ['拍摄前 3 至 7 天', '退还已付金额的 80%，其余用于补偿摄影师预留的档期。'],
  ['拍摄前 3 天以内', '退还已付金额的 50%。可以先和摄影师商量改期，改期一次不收费。'],
  ['因天气改期', '由双方商定新的日期，不产生任何费用。'],
] as const

/**
 * `repeats` sets the height: the four terms are listed that many times, so 3 gives twelve entries.
 * Titles then occur more than once and could not serve as keys, which is why the position does.
 */
const showTerms = (repeats: number) =>
  showAppBottomSheet(
    (close) => (
      <section className={styles.terms}>
        <h2>退款说明</h2>
        {Array.from({ length: repeats }, () => terms)
          .flat()
          .map(([title, text], place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
            <div key={place}>
              <Text size={15} color={colors.dark} weight="medium">
                {title}
              </Text>
              <Text size={14} lineHeight={1.6}>
                {text}
              </Text>
            </div>
          ))}
        <StyledButton width={335} height={44} size={16} onTap={close}>
          知道了
        </StyledButton>
      </section>
    ),
    { label: '退款说明' },
  )

const menu = [{ title: '不感兴趣' }, { title: '投诉' }, { title: '删除', titleColor: colors.red }]
const albums = ['2025 春日樱花', '湖边的下午', '毕业季', '老城漫步', '小满的百天照', '海边日落', '旧书店', '雨后的巷子']

/**
 * Makes a new subject at each call, so the switch begins at `isOn` whenever the sheet is opened.
 */
const forbidden = (isOn: boolean) => ({ title: '不允许摄影师分享', isOn: new BehaviorSubject(isOn) })

/**
 * Passes itself as the callback, so the animation is shown anew whenever SpinnerAnimation calls
 * it.
 */
const switchForEver = () => SpinnerAnimation.show(switchForEver)

/**
 * Sets its next call only after showing a toast. The timer is not kept, so the toasts go on until
 * the page is gone.
 */
const tellForEver = () => {
  showToast('昵称已被使用，换一个试试')
  setTimeout(tellForEver, 1500)
}

/**
 * Object.entries keeps the order of these keys, so scenes appear as listed here. The values are
 * functions, so nothing opens while the module loads.
 */
const openers: Record<string, () => void> = {
  两个选择: () => AlertDialogs.showAlert({ content: '是否确认删除原片', onConfirm() {} }),
  很长的提示: () => AlertDialogs.showAlert({ title: '删除作品', content: long, confirmText: '删除', onConfirm() {} }),
  没有标题: () =>
    AlertDialogs.showAlert({
      title: '',
      content: '拍摄已完成，给摄影师留一句话吧',
      confirmText: '去评价',
      onConfirm() {},
    }),
  询问: () => ConfirmDialog.show('发送失败，重新发送?', { cancelText: '取消' }),
  告知: () => ConfirmDialog.show('数据异常', { confirmText: '我知道了' }),
  获赞: () => AlertDialogs.showLikesTotal('沈知夏', '2318'),
  服务已删除: () => AlertDialogs.showSeriesDeletedDialog(),
  // The request for a code resolves to true at once, without sending anything.
  输入验证码: () =>
    AlertDialogs.showCodeInput({ mobile: '13812345678', onSubmit() {}, onRequestCode: async () => true }),
  正在加载: () => LoadingDialog.show(),
  发布中: () => StatusDialog.show({ text: '发布中...', state: LoadState.loading }),
  发布成功: () => StatusDialog.show({ text: '发布成功', state: LoadState.completed }),
  发布失败: () => StatusDialog.show({ text: '发布失败，请检查网络', state: LoadState.failed }),
  切换身份: switchForEver,
  菜单: () => ActionSheet.showOptions(menu),
  // The eight albums and the same eight with a suffix make sixteen entries, enough for a long list
  // with no title twice.
  长菜单: () =>
    ActionSheet.showOptions([...albums, ...albums.map((name) => `${name}·精修`)].map((title) => ({ title }))),
  相册设置: () => ActionSheet.showShareSettings([forbidden(true)]),
  底部面板: () => showTerms(1),
  很高的面板: () => showTerms(3),
  拷贝: () => PopupOverlays.showCopyMenu(50),
  定时提醒: () => showSentOffline(1e9),
  轻提示: tellForEver,
}

export const group: SceneGroup = {
  title: '弹窗',
  scenes: Object.entries(openers).map(([name, open]) => ({ name, open, view: <DemoPage /> })),
}
