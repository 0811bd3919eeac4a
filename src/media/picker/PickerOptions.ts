import type { MediaLimits } from '@/platform/media/describeMedia'
import type { AlbumAsset, AlbumName } from '@/platform/media/photoLibrary'
import type { AlbumStore } from './AlbumStore'
import type { PickerSelection } from './PickerSelection'

type PickType = 'image' | 'video' | 'all'

export interface PickerOptions {
  /** Images when left out. */
  type?: PickType
  /** Selected from the start, in this order. */
  picked?: readonly AlbumAsset[]
  /** The longest clip, in seconds; 10 when only clips are picked. */
  longest?: number
  /**
   * Private photos: no other picker offers them, and they are deleted once no draft or upload needs them. `brought`: photos that are
   * imported here, such as evidence for an appeal. `chosen`: also older ones that the user selects, as for an identity card.
   */
  withholds?: 'brought' | 'chosen'
}

/** What the pages of one picker share. */
export interface PickerScope {
  readonly albums: AlbumStore
  readonly selection: PickerSelection
}

export function limitsOf({ type = 'image', longest }: PickerOptions): MediaLimits {
  if (type === 'all') return { longest }
  return type === 'video' ? { kind: type, longest: longest ?? 10 } : { kind: type }
}

const albumNames: Record<AlbumName, string> = {
  Recent: '最近项目',
  Camera: '相机',
  Videos: '视频',
  Quovix: 'Quovix',
}

const withCount = (word: string, count: number) => (count > 0 ? `${word}(${count})` : word)

export const PickerTexts = {
  albumDisplayName: (name?: AlbumName) => (name ? albumNames[name] : '相机胶卷'),
  previewLabel: (count: number) => withCount('预览', count),
  confirmLabel: (count: number) => withCount('确定', count),
}
