import { ApiClient } from '@/net/ApiClient'
import { runStaffAction } from './runStaffAction'

/** Deletes a picture from every entry that shows it. */
export const deletePicture = (img_url: string | undefined, event: object, onDone: () => void) =>
  runStaffAction({
    question: '是否删除该图片?',
    confirmText: '删除',
    send: () => ApiClient.delete('/works/violation_delete/', { vio_type: 'image', img_url }),
    done: '图片删除成功',
    failed: '图片删除失败,请重试',
    event,
    onDone,
  })
