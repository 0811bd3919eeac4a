import { useEffect, useRef, useState } from 'react'
import { first } from 'rxjs'
import { attempt } from '@/core/attempt'
import type { MediaFault } from '@/platform/media/describeMedia'
import { type ImportOutcome, importFiles } from '@/platform/media/importFiles'
import { showToast } from '@/platform/showToast'
import type { PickerScope } from './PickerOptions'
import { showLimitDialog } from './showLimitDialog'

const reasons: Record<MediaFault, string> = {
  empty: '是空文件',
  'out of reach': '无法读取',
  unreadable: '无法识别',
  'foreign format': '格式不支持，请换成JPG或PNG照片',
  'too large': '文件过大',
  'wrong kind': '类型不符',
  'too long': '视频过长，请重新选择',
}

/** How many file names a message can hold so that it can be read before it disappears. */
const namedFiles = 3

function tellOutcome({ refused, missing }: ImportOutcome) {
  const lines = refused.slice(0, namedFiles).map(({ name, fault }) => `${name} ${reasons[fault]}`)
  if (refused.length > namedFiles) lines.push(`共${refused.length}个文件无法添加`)
  if (missing > 0) lines.push(`手机空间不足，还有${missing}个文件没有导入`)
  showToast(lines.join('\n'))
}

/** Lets the user import files by the phone's file chooser: they come into the library and are selected, in order. */
export function usePhoneAlbum({ albums, selection }: PickerScope) {
  const input = useRef<HTMLInputElement>(null)
  const [progress, setProgress] = useState<{ done: number; total: number }>()
  const isImporting = useRef(false)
  const leaving = useRef<AbortController>(undefined)

  useEffect(() => {
    const abort = new AbortController()
    leaving.current = abort
    return () => abort.abort()
  }, [])

  // Opens the file chooser at once if the album is empty. Browsers allow that only shortly after a tap: the one that opened the picker.
  useEffect(() => {
    const opened = albums.pipe(first((album) => album !== undefined)).subscribe({
      next: ({ current }) => current.count === 0 && input.current?.click(),
      error: () => {},
    })
    return () => opened.unsubscribe()
  }, [albums])

  const take = async (files: readonly File[]) => {
    const signal = leaving.current?.signal
    let hasRoom = true
    isImporting.current = true
    const outcome = await importFiles(files, {
      ...albums.limits,
      signal,
      onProgress: (done, total) => setProgress({ done, total }),
      onAdded: (asset) => {
        attempt('importFiles', () => albums.take(asset))
        hasRoom = selection.select(asset) && hasRoom
      },
    })
    isImporting.current = false
    if (signal?.aborted) return
    setProgress(undefined)
    tellOutcome(outcome)
    if (!hasRoom) showLimitDialog(selection.limit)
    if (outcome.assets.length > 0) await albums.show('Recent').catch(() => {})
  }

  const chooser = (
    <input
      ref={input}
      type="file"
      hidden
      multiple={selection.limit > 1}
      accept={albums.limits.kind ? `${albums.limits.kind}/*` : 'image/*,video/*'}
      aria-label="手机相册"
      onChange={({ target }) => {
        const files = [...(target.files ?? [])]
        // Else there would be no `change` event when the same file is chosen again.
        target.value = ''
        if (files.length > 0) take(files)
      }}
    />
  )
  return { chooser, progress, isImporting, open: () => progress || input.current?.click() }
}
