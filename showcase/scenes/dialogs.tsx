import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import type { SceneGroup } from '../Scene'

export const group: SceneGroup = {
  title: '弹窗',
  scenes: [{ name: '正在加载', view: <p>page</p>, open: () => LoadingDialog.show() }],
}
