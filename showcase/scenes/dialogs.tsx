import { IndexChangeBloc } from '@/core/bloc/IndexChangeBloc'
import { colors } from '@/ui/colors'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { showAppBottomSheet } from '@/ui/dialogs/AppBottomSheet'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { PopupOverlays } from '@/ui/dialogs/PopupOverlays'
import { SpinnerAnimation } from '@/ui/dialogs/SpinnerAnimation'
import { LoadState, StatusDialog } from '@/ui/dialogs/StatusDialog'
import type { SceneGroup } from '../Scene'

const view = <p>page</p>
const switchForEver = () => SpinnerAnimation.show(switchForEver)

export const group: SceneGroup = {
  title: '弹窗',
  scenes: [
    {
      name: '两个选择',
      view,
      open: () => AlertDialogs.showAlert({ content: '是否确认删除原片' }),
    },
    { name: '提示', view, open: () => ConfirmDialog.show('确定删除此评论', { cancelText: '取消' }) },
    { name: '获赞', view, open: () => AlertDialogs.showLikesTotal('沈知夏', '2,318') },
    { name: '服务已删除', view, open: () => AlertDialogs.showSeriesDeletedDialog() },
    {
      name: '输入验证码',
      view,
      open: () => AlertDialogs.showCodeInput({ mobile: '13812345678', onSubmit() {}, onRequestCode: async () => true }),
    },
    { name: '正在加载', view, open: () => LoadingDialog.show() },
    {
      name: '发布成功',
      view,
      open() {
        StatusDialog.show()
        StatusDialog.close({ text: '发布成功', state: LoadState.completed })
      },
    },
    { name: '切换身份', view, open: switchForEver },
    {
      name: '菜单',
      view,
      open: () =>
        ActionSheet.showOptions([{ title: '不感兴趣' }, { title: '投诉' }, { title: '删除', titleColor: colors.red }]),
    },
    {
      name: '长菜单',
      view,
      open: () => ActionSheet.showOptions(Array.from({ length: 30 }, (_, i) => ({ title: `选项${i}` }))),
    },
    {
      name: '相册设置',
      view,
      open: () =>
        ActionSheet.showShareSettings([{ title: '不允许摄影师分享', value: true, bloc: new IndexChangeBloc() }]),
    },
    { name: '拷贝', view, open: () => PopupOverlays.showCopyMenu(44) },
    { name: '底部面板', view, open: () => showAppBottomSheet(() => <p>hello</p>) },
  ],
}
