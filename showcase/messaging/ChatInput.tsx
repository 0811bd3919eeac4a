/*
 * Writes text, pictures and voice into a chat. All three go through one send function, which
 * builds the message for this chat and its members, gives it to the outbox and reports whether it
 * was accepted. Text stays in the field until that is known, pictures go one after another, and
 * voice comes from a button that switches between recording and sending.
 */
import { AudioFill, AudioOutline, PictureOutline } from 'antd-mobile-icons'
import { type FormEvent, useRef, useState } from 'react'
import { type ChatContent, ChatMessageSender } from '@/im/ChatMessageSender'
import { ChatOutbox, MessageRefusedError } from '@/im/ChatOutbox'
import { type MessageStamp, stampMessage } from '@/im/messageId'
import { AudioRecorderManager, type VoiceRecording } from '@/media/capture/AudioRecorderManager'
import type { ChatConversation } from '@/models/ChatConversation'
import { showToast } from '@/platform/showToast'
import styles from './ChatInput.module.css'

interface ChatInputProps {
  chat: ChatConversation
  members: readonly ChatConversation[]
}

export function ChatInput({ chat, members }: ChatInputProps) {
  const [text, setText] = useState('')
  /** It stays in the field until it is stored: a second tap must not send it twice. */
  const onItsWay = useRef('')

  /** Tells whether the message stands in the chat now. */
  const send = async (content: ChatContent, stamp?: MessageStamp) => {
    try {
      await ChatOutbox.send(await ChatMessageSender.build(chat, members, content, stamp))
      return true
    } catch (error) {
      // Only a refusal is turned into a toast and false. Any other error goes on to the caller, so
      // that it is not mistaken for one.
      if (!(error instanceof MessageRefusedError)) throw error
      showToast(error.message)
      return false
    }
  }
  const sendText = async (event: FormEvent) => {
    event.preventDefault()
    // Blank text is ignored, and so is the very text that is being sent. A changed text may go out
    // while the first is still under way.
    if (!text.trim() || text === onItsWay.current) return
    onItsWay.current = text
    // Runs after success, refusal and error alike, so the same text can be sent again later. The
    // comparison protects a newer text that has taken the place meanwhile.
    const isSent = await send({ msgtype: '1', text }).finally(() => {
      if (onItsWay.current === text) onItsWay.current = ''
    })
    // Takes away only what was sent: if "hello" went out and the field now reads "hello there", "
    // there" remains. A field whose beginning was edited is left alone, and a refused text stays
    // for another try.
    if (isSent) setText((current) => (current.startsWith(text) ? current.slice(text.length) : current))
  }
  // All stamps are made before the first wait. A refused picture doesn't hold up those after it,
  // since send answers false instead of throwing.
  const sendPictures = async (files: readonly File[]) => {
    // What is written meanwhile comes below all of them.
    const stamped = files.map((picture) => ({ picture, stamp: stampMessage() }))
    for (const { picture, stamp } of stamped) await send({ msgtype: '2', picture }, stamp)
  }

  return (
    <form className={styles.bar} onSubmit={sendText}>
      <label className={styles.tool} aria-label="图片">
        <PictureOutline />
        <input
          type="file"
          accept="image/*"
          multiple
          onChange={({ target }) => {
            // The files are copied into an array first, because emptying the input also empties
            // its list. Emptying it lets the same picture be chosen twice in a row, which would
            // otherwise cause no change event.
            sendPictures([...(target.files ?? [])])
            target.value = ''
          }}
        />
      </label>
      <VoiceButton onSpoken={(voice) => send({ msgtype: '3', ...voice })} />
      <input
        className={styles.text}
        placeholder="说点什么…"
        enterKeyHint="send"
        autoComplete="off"
        value={text}
        onChange={({ target }) => setText(target.value)}
      />
      <button type="submit" className={styles.send}>
        发送
      </button>
    </form>
  )
}

/** The first tap begins to record, the second sends. */
function VoiceButton({ onSpoken }: { onSpoken: (voice: VoiceRecording) => void }) {
  const [isRecording, setIsRecording] = useState(false)
  const tap = async () => {
    if (!isRecording) {
      // The button switches only after the recorder has really started, so a denied microphone
      // leaves it ready for another try.
      if (await AudioRecorderManager.startRecorder()) setIsRecording(true)
      else showToast('无法录音，请检查麦克风权限')
      return
    }
    // Set before waiting for the recorder, so the button shows at once that the recording is over.
    setIsRecording(false)
    const voice = await AudioRecorderManager.stopRecorder()
    if (voice) onSpoken(voice)
  }
  return (
    <button
      type="button"
      className={styles.tool}
      aria-label={isRecording ? '发送语音' : '语音'}
      aria-pressed={isRecording}
      onClick={tap}
    >
      {isRecording ? <AudioFill /> : <AudioOutline />}
    </button>
  )
}
