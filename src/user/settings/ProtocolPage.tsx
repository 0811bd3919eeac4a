/*
 * Shows one agreement, chosen by protocol type. A type with an entry in `pages` is fetched as HTML
 * from the server: the address goes to `RecordPage` as its load key, `fetchPage` gets the text,
 * and `AgreementText` puts it into a frame sized to its content. The type without an entry shows
 * the cancellation policy built into the app and makes no request here.
 */
import { useEffect, useRef, useState } from 'react'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { ProtocolType } from '@/models/ProtocolType'
import { ServerConfig } from '@/net/ServerConfig'
import { copyToClipboard } from '@/platform/copyToClipboard'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PopupOverlays } from '@/ui/dialogs/PopupOverlays'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RecordPage } from '@/ui/visual/RecordPage'
import { useLongPress } from '@/ui/visual/useLongPress'
import { CancelPolicy } from './CancelPolicy'
import styles from './ProtocolPage.module.css'

interface ProtocolPageProps {
  protocolType: ProtocolType
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/protocolPage': ProtocolPageProps
  }
}

/** The names of the agreements on the server. The cancellation policy is part of the app. */
const pages: Record<ProtocolType, string | undefined> = {
  [ProtocolType.User]: 'agreement',
  [ProtocolType.Privacy]: 'privacy',
  [ProtocolType.Camerist]: 'camerist',
  [ProtocolType.Cancel]: undefined,
}

export function ProtocolPage({ protocolType }: ProtocolPageProps) {
  const page = pages[protocolType]
  if (page) return <AgreementPage address={`${ServerConfig.baseUrl}/about/${page}.html`} />
  return (
    <PageScaffold bar={<CommonAppBar title="取消政策" />} scrolls>
      <CancelPolicy />
    </PageScaffold>
  )
}

/**
 * In milliseconds. The signal also covers reading the body, so a page that starts to arrive and
 * then stalls is given up too.
 */
const patience = 15_000

/**
 * A timeout, a lost connection and an error status all end as undefined, never as a rejection. The
 * text is wrapped in an object, so that an empty page still differs from a failure.
 */
async function fetchPage(address: string): Promise<{ text: string } | undefined> {
  try {
    const answer = await fetch(address, { signal: AbortSignal.timeout(patience) })
    return answer.ok ? { text: await answer.text() } : undefined
  } catch {
    return undefined
  }
}

function AgreementPage({ address }: { address: string }) {
  const bloc = useOwned(() => new RecordBloc(fetchPage))
  const held = useLongPress(() => PopupOverlays.showCopyMenu(44, () => copyToClipboard(address)))
  const title = <span {...held}>{ServerConfig.webDomain}</span>
  return (
    <RecordPage
      bloc={bloc}
      loadKey={address}
      buildTopBar={() => <CommonAppBar title={title} />}
      buildContent={({ text }) => <AgreementText text={text} />}
    />
  )
}

/** The frame is as tall as its text, so that the page scrolls, not the frame: the swipe for Back does not work inside a frame. */
function AgreementText({ text }: { text: string }) {
  const frame = useRef<HTMLIFrameElement>(null)
  const [height, setHeight] = useState(0)
  // `contentDocument` can be read only because the sandbox has `allow-same-origin`; without it
  // this would be null and the height would stay 0. `offsetHeight` can shrink again, while the
  // root's `scrollHeight` is never less than the frame's present height.
  const fit = () => setHeight(frame.current?.contentDocument?.documentElement.offsetHeight ?? 0)
  // Without a dependency list this runs after each render, so the listener is replaced by that
  // render's `fit`. The cleanup holds the same function that was added, as `removeEventListener`
  // needs.
  useEffect(() => {
    // Turning the phone changes the line breaks, and so the height.
    window.addEventListener('resize', fit)
    return () => window.removeEventListener('resize', fit)
  })
  return (
    <div className={styles.scroller}>
      <iframe ref={frame} title="协议" srcDoc={text} sandbox="allow-same-origin" style={{ height }} onLoad={fit} />
    </div>
  )
}
