/*
 * Opens the photo picker on demo libraries of different sizes, with the kinds of media and the
 * limit chosen by each scene. Picking leaves the page through the navigator and discards the
 * result.
 */
import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { PhotoPickerPage } from '@/media/picker/PhotoPickerPage'
import type { PickerOptions } from '@/media/picker/PickerOptions'
import { demoAsset, fillDemoLibrary } from '../fillDemoLibrary'
import type { SceneGroup } from '../Scene'

interface PickerProps extends PickerOptions {
  limit?: number
  /** Pictures on the phone. */
  count?: number
}

/**
 * No kind is passed to demoAsset here, only the places in the library.
 */
const chosen = [2, 5, 11].map((place) => demoAsset(place))

/**
 * Takes out limit and count. The remaining props go to the page together as its options.
 */
function Picker({ limit = 9, count = 300, ...options }: PickerProps) {
  // Runs in the first render, ahead of the page. The count is read once per mount.
  useState(() => fillDemoLibrary(count))
  return <PhotoPickerPage limit={limit} options={options} onPicked={() => navigator.pop()} />
}

export const group: SceneGroup = {
  title: '选择照片',
  scenes: [
    { name: '照片', view: <Picker picked={chosen} /> },
    { name: '照片和视频', view: <Picker type="all" /> },
    { name: '视频', view: <Picker type="video" limit={1} /> },
    { name: '五千张', view: <Picker count={5000} limit={300} /> },
    { name: '没有照片', view: <Picker count={0} /> },
  ],
}
