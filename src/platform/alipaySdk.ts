import { AppLogger } from '@/core/AppLogger'
import { outside } from './outside'

const cancelled = { resultStatus: '6001' }
const noNetwork = { resultStatus: '6002' }

/** If Alipay is not installed or does not open, the result is the same as without a network. */
async function call(path: string, params: Record<string, string>): Promise<unknown> {
  try {
    return (await outside.showCashier(path, params)) ?? cancelled
  } catch (error) {
    AppLogger.warning(error, 'alipaySdk')
    return noNetwork
  }
}

/** Alipay on this phone. Both texts come from the server, signed, and are handed on unchanged. */
export const alipaySdk = {
  pay: (orderString: string) => call('alipay/pay/', { order_string: orderString }),
  authorize: (authInfo: string) => call('alipay/authorize/', { auth_info: authInfo }),
}
