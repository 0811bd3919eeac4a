import { attempt } from '@/core/attempt'
import { navigator } from '@/core/navigator'
import { oneAtATime } from '@/core/oneAtATime'
import { RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { printed, recordOf, text } from '@/models/decodeRecord'
import { ApiClient } from '@/net/ApiClient'
import { clientBuild, clientVersion } from '@/net/ServerConfig'
import { isIos } from '@/platform/isIos'
import { appStoreId } from '@/platform/openUrl'
import { isOpening } from '@/ui/dialogs/openOnAnswer'
import { isNewer } from './isNewer'

class VersionReply extends recordOf({
  version: printed,
  build_number: printed,
  download_url: text,
  desc: text,
}) {}

async function storeEntry(): Promise<{ trackViewUrl?: string; releaseNotes?: string }> {
  const { body } = await ApiClient.get('/cn/lookup', { id: appStoreId })
  return Array.isArray(body.results) ? (body.results[0] ?? {}) : {}
}

const run = oneAtATime()

/** Offers the newest version, if this one is older. Calls during a running check are ignored. */
export const checkForUpdate = () => run(() => attempt('checkForUpdate', offerUpdate))

async function offerUpdate() {
  const isHere = rememberPlace()
  const ios = isIos()
  const response = await ApiClient.get('/main/version/', { platform: ios ? 'ios' : 'android' })
  if (!response.ok) return
  const { version = '999', build_number = '1', download_url, desc } = VersionReply.fromJson(response.data ?? {})
  const isSame = !isNewer(version, clientVersion) && !isNewer(clientVersion, version)
  if (!isNewer(version, clientVersion) && !(isSame && isNewer(build_number, clientBuild))) return
  const store = ios ? await storeEntry() : undefined
  // Without an address in the App Store, there is nothing to offer.
  if (store && !store.trackViewUrl) return
  // The user has left the page, or another one is opening: the next check offers it again.
  if (!isHere() || isOpening()) return
  navigator.push(RouteTable.appUpdatePage, {
    download_url: store ? store.trackViewUrl : download_url,
    desc: desc ?? store?.releaseNotes ?? `最新版本${version}+${build_number}`,
  })
}
