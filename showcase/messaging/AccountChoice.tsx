/*
 * Lets a tester sign in as one of three prepared accounts with a single tap. Each row's number
 * completes both the login name and the address of the portrait. Where the page runs on the local
 * machine, a link below opens it under a second host name, so that two accounts can talk to each
 * other in one browser.
 */
import { finishLogin } from '@/auth/finishLogin'
import { ApiClient } from '@/net/ApiClient'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { InfoListTile } from '@/ui/rows/RowTile'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './AccountChoice.module.css'

/** They know each other: there are private chats, and a group of all three. */
const accounts = [
  { number: '301', nickname: '小鱼', trade: '客户' },
  { number: '201', nickname: '林见鹿', trade: '摄影师' },
  { number: '209', nickname: '白露', trade: '摄影师、化妆师' },
]

/**
 * The three digits are put at the end of a fixed beginning, so '301' gives 12000000301.
 * finishLogin receives the request still under way, not its answer, and does the waiting itself.
 */
function logIn(number: string) {
  const mobile = `12000000${number}`
  const request = { username: mobile, status: '0', password: 'Quovix2026' }
  finishLogin(ApiClient.post('/usr/login/', request, { toast: true }), mobile)
}

/** Another name for the same machine: there the browser keeps another login. */
function otherWindow() {
  // Each local name leads to the other one. Any other host finds no entry, and the undefined
  // result hides the hint.
  const other = { localhost: '127.0.0.1', '127.0.0.1': 'localhost' }[window.location.hostname]
  return other && Object.assign(new URL(window.location.href), { hostname: other }).href
}

export function AccountChoice() {
  const address = otherWindow()
  return (
    <PageScaffold bar={<CommonAppBar title="选择账号" leading={null} />} scrolls>
      {accounts.map(({ number, nickname, trade }) => (
        <InfoListTile
          key={number}
          className={styles.account}
          leading={
            <NetworkImageView
              address={`files/seed/face-${number}.jpg`}
              imageType={QVImageType.head_circle_100}
              width={48}
            />
          }
          title={nickname}
          subtitle={trade}
          onTap={() => logIn(number)}
        />
      ))}
      {address && (
        <p className={styles.hint}>
          在
          <a href={address} target="_blank" rel="noreferrer">
            另一个窗口
          </a>
          登录另一个账号，就可以互相聊天
        </p>
      )}
    </PageScaffold>
  )
}
