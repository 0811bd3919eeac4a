import { AudioOutline } from 'antd-mobile-icons'
import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { flushSync } from 'react-dom'
import { messageKinds } from '@/agreed/messageKinds'
import { attempt } from '@/core/attempt'
import { AudioRecorderManager } from '@/media/capture/AudioRecorderManager'
import { loadCamera, takeShot } from '@/media/capture/takeShot'
import { loadPicker, pickImages } from '@/media/picker/pickImages'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { isIos } from '@/platform/isIos'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { MessageField, SendButton } from '@/ui/controls/MessageField'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './ChatInputPanel.module.css'
import { chatDraft } from './chatDraft'
import { KeyboardPlace } from './KeyboardPlace'
import { type ChatMembers, sendToChat } from './sendToChat'
import { useDraftText } from './useDraftText'
import { noMicrophone, VoiceRecordButton } from './VoiceRecordButton'

/** Typing, holding to talk, or choosing what else to send. */
export type ChatInputMode = 'text' | 'voice' | 'extras'

interface ChatInputPanelProps {
  to: ChatMembers
  mode: ChatInputMode
  onMode: (mode: ChatInputMode) => void
  /** The field has lost the focus, but not because the whole window has. */
  onLeft: () => void
}

/** The input of a chat: texts, recordings and photos. */
export function ChatInputPanel({ to, mode, onMode, onLeft }: ChatInputPanelProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  const chatId = to.chat.username ?? ''
  const text = useDraftText(chatId)
  const recover = useEffectEvent(() => void chatDraft.recover(to))
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each chat
  useEffect(() => recover(), [chatId])
  // Preload picker and camera: photos can be sent offline, as texts can, so these pages must open offline, too.
  useEffect(() => {
    attempt('ChatInputPanel', () => Promise.all([loadPicker(), loadCamera()]))
  }, [])

  const type = () => {
    // An iPhone raises its keyboard only for a field that gets the focus within the tap itself.
    flushSync(() => onMode('text'))
    field.current?.focus()
  }
  const speak = async () => {
    closeKeyboard()
    onMode('voice')
    // Ask now: while the user holds the record button, the browser's question would end the press.
    if (!(await AudioRecorderManager.askMicrophone())) showToast(noMicrophone)
  }
  const choose = () => {
    // Open the panel before the keyboard closes, so that it takes the keyboard's place.
    flushSync(() => onMode('extras'))
    closeKeyboard()
  }
  const send = () => chatDraft.send(to)
  // The keyboard of an iPhone has a key for sending.
  const hasSendButton = mode === 'text' && text !== '' && !isIos()

  return (
    <div className={styles.panel}>
      <div className={styles.bar}>
        {mode === 'voice' ? (
          <Tool label="键盘" onTap={type}>
            <KeyboardIcon />
          </Tool>
        ) : (
          <Tool label="语音" onTap={speak}>
            <AudioOutline />
          </Tool>
        )}
        {mode === 'voice' ? (
          <VoiceRecordButton onSpoken={(voice) => sendToChat(to, { msgtype: messageKinds.voice, ...voice })} />
        ) : (
          <MessageField
            ref={field}
            className={styles.field}
            value={text}
            hint="请输入消息"
            onChange={(value) => chatDraft.type(chatId, value)}
            onFocus={() => onMode('text')}
            onBlur={() => document.activeElement !== field.current && onLeft()}
            onSend={send}
          />
        )}
        {hasSendButton ? (
          <span className={styles.send}>
            <SendButton onTap={send} />
          </span>
        ) : (
          <Tool label="更多" onTap={mode === 'extras' ? type : choose}>
            <img src={AppImages.send} alt="" />
          </Tool>
        )}
      </div>
      <KeyboardPlace isOpen={mode === 'extras'}>
        <ChatInputActions to={to} />
      </KeyboardPlace>
    </div>
  )
}

function Tool({ label, onTap, children }: { label: string; onTap: () => void; children: ReactNode }) {
  return (
    <button type="button" className={styles.tool} aria-label={label} onClick={onTap}>
      {children}
    </button>
  )
}

const KeyboardIcon = () => (
  <svg viewBox="0 0 24 24" className={styles.keyboard} aria-hidden="true">
    <rect x="2.5" y="5.5" width="19" height="13" rx="2.5" />
    <path d="M6.5 9.5h0M10.2 9.5h0M13.8 9.5h0M17.5 9.5h0M6.5 12.5h0M10.2 12.5h0M13.8 12.5h0M17.5 12.5h0M8.5 15.5h7" />
  </svg>
)

/** The panel with what else can be sent: photos of the library or the camera. */
function ChatInputActions({ to }: { to: ChatMembers }) {
  const choosePhotos = async () => {
    const photos = await pickImages(9)
    if (photos) chatDraft.sendPhotos(to, photos)
  }
  const takePhoto = async () => {
    const photo = await takeShot('发 送')
    if (photo) chatDraft.sendPhotos(to, [photo])
  }
  return (
    <div className={styles.actions}>
      <ChatMenuItem label="照片" icon={AppImages.chatIcDetailsPhoto} onTap={choosePhotos} />
      <ChatMenuItem label="拍摄" icon={AppImages.chatIcDetailsCamera} onTap={takePhoto} />
    </div>
  )
}

function ChatMenuItem({ label, icon, onTap }: { label: string; icon: string; onTap: () => void }) {
  return (
    <DebouncedTapArea className={styles.action} onTap={onTap}>
      <img src={icon} alt="" />
      {label}
    </DebouncedTapArea>
  )
}
