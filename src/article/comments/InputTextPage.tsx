import { useState } from 'react'
import { longest } from '@/agreed/limits'
import { navigator } from '@/core/navigator'
import { MessageField, SendButton } from '@/ui/controls/MessageField'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './InputTextPage.module.css'

interface InputTextArguments {
  /** What was written before and could not be sent. */
  text?: string
  /** Called with each change, so that the caller can keep a draft. */
  onChange?: (text: string) => void
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/inputTextPage': InputTextArguments
  }
}

/** A text field over the open page. Closes with the text that was sent, even an empty one, or with nothing if cancelled. */
export function InputTextPage({ text: start = '', onChange }: InputTextArguments) {
  const [text, setText] = useState(start)
  const send = () => navigator.pop(text)
  const change = (next: string) => {
    setText(next)
    onChange?.(next)
  }
  return (
    <PageScaffold
      className={styles.page}
      bottom={
        <div className={styles.bar}>
          <MessageField
            value={text}
            hint="说点什么..."
            size={17}
            maximumLength={longest.comment}
            autoFocus
            onChange={change}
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
