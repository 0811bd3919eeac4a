import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { reasonOf } from './transfer'

/** What the server's codes mean to a user. */
export const apiErrorMessages: Readonly<Record<string, string>> = {
  '3001': '摄影服务已删除',
  '4001': '操作失败',
  '4002': '短信验证码错误',
  '4003': '短信验证码过期',
  '4004': '缺少必要参数',
  '4005': '用户错误',
  '4006': '账号或密码错误',
  '4007': '手机号错误',
  '4008': '手机号已注册',
  '4009': '图片上传失败',
  '4014': '该用户未注册',
  '4015': '摄影服务已下架',
  '4101': '未登录',
  '5000': '数据库异常',
  '5001': '邮箱错误',
  '5002': '电话错误',
  '5003': '无匹配数据',
  '5004': '新密码错误',
  '5005': '第三方认证错误',
  '5006': '操作失败,请重试',
  '5008': '对方开启评论权限',
  '5009': '删除失败，双方互评之后才可以删除',
}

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

/** Names what happened to a request on its way, where there is a name for it. */
export function networkErrorText(failure: unknown): string | undefined {
  const reason = reasonOf(failure)
  if (reason === 'line' && ConnectivityMonitor.lastResult === 'none') return '网络未连接~'
  return failures[String(reason)]
}
