import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { MessageField, SendButton } from '@/ui/controls/MessageField'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { longestComment } from './CommentInputBar'
import styles from './InputTextPage.module.css'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/inputTextPage': undefined
  }
}

/** A field over whatever is open. Closes with the text that was sent, or with nothing. */
export function InputTextPage() {
  const [text, setText] = useState('')
  const send = () => navigator.pop(text)
  return (
    <PageScaffold
      className={styles.page}
      bottom={
        <div className={styles.bar}>
          <MessageField
            value={text}
            hint="说点什么..."
            maximumLength={longestComment}
            autoFocus
            onChange={setText}
            onSend={send}
          />
          <SendButton onTap={send} />
        </div>
      }
    >
      <button type="button" className={styles.above} aria-label="取消" onClick={() => navigator.pop()} />
    </PageScaffold>
  )
}
