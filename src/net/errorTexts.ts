import { Answer } from '@/agreed/answers'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { reasonOf } from './transfer'

/** The texts that users read for the server's codes. */
export const apiErrorMessages: Readonly<Record<string, string>> = {
  [Answer.seriesDeleted]: '摄影服务已删除',
  [Answer.notAllowed]: '操作失败',
  [Answer.wrongCode]: '短信验证码错误',
  [Answer.expiredCode]: '短信验证码过期',
  [Answer.unfit]: '缺少必要参数',
  [Answer.noSuchUser]: '用户错误',
  [Answer.wrongPassword]: '账号或密码错误',
  [Answer.notAMobile]: '手机号错误',
  [Answer.mobileTaken]: '手机号已注册',
  [Answer.unfitPicture]: '图片上传失败',
  [Answer.unknownMobile]: '该用户未注册',
  [Answer.seriesOffSale]: '摄影服务已下架',
  [Answer.signedOut]: '未登录',
  [Answer.serverFault]: '数据库异常',
  [Answer.unfitEmail]: '邮箱错误',
  [Answer.unfitPhone]: '电话错误',
  [Answer.gone]: '无匹配数据',
  [Answer.unfitPassword]: '新密码错误',
  [Answer.notConfirmed]: '第三方认证错误',
  [Answer.outdated]: '操作失败,请重试',
  [Answer.followersOnly]: '对方开启评论权限',
  [Answer.notBothRated]: '删除失败，双方互评之后才可以删除',
}

/** Codes whose text replaces the page's own, because it tells more: what was typed wrong, or that the thing itself was deleted. */
export const tellingCodes: ReadonlySet<string | undefined> = new Set([
  Answer.wrongCode,
  Answer.expiredCode,
  Answer.wrongPassword,
  Answer.gone,
  Answer.seriesDeleted,
  Answer.seriesOffSale,
  Answer.followersOnly,
])

const failures: Readonly<Record<string, string>> = {
  sending: '请求超时~',
  waiting: '响应超时~',
  line: '网络连接超时~',
  cancelled: '请求取消~',
  // The login page opens: that says enough.
  signedOut: '',
  404: '未找到资源~',
  500: '服务器异常~',
}

/** The text for a request that got no valid answer. `undefined`: there is none for this error. */
export function networkErrorText(failure: unknown): string | undefined {
  const reason = reasonOf(failure)
  if (reason === 'line' && ConnectivityMonitor.lastResult === 'none') return '网络未连接~'
  return failures[String(reason)]
}
