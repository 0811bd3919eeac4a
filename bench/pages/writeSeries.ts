/*
 * Drives the series editor from within the page, in two ways. `publishSeries` imports the chosen
 * files, fills in the form, opens each step in turn with its photos, and submits once the uploads
 * are done. `typeInPackages` fills the form with many packages and times single characters typed
 * into the last one. Both write to the shared `SeriesPublishForm` and wait by watching the
 * document, so the pages must really be on screen. `signIn` is to be called first, as it sets the
 * user and loads the settings.
 */
import { navigator } from '@/core/navigator'
import { recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { UploadQueue } from '@/media/upload/UploadImageTaskManager'
import { AppGlobals } from '@/models/AppGlobals'
import { SeriesType } from '@/models/SeriesType'
import type { SeriesPackage } from '@/models/series/SeriesPageRecord'
import { UserProfile } from '@/models/UserProfile'
import { importFiles } from '@/platform/media/importFiles'
import { draftPictures } from '@/publish/draftPictures'
import { openSeriesEditor, openStep } from '@/publish/openSeriesEditor'
import { SeriesPublishForm } from '@/publish/SeriesPublishForm'
import { type SeriesStep, seriesSteps } from '@/publish/seriesSteps'
import { submitSeries } from '@/publish/submitSeries'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'

const item: SeriesPackage = {
  package_title: '轻写真',
  ...{ shoot_hour: '2', basic_price: '599', extra_refinement_per_price: '30', negative_numbers: '80' },
  ...{ refinement_numbers: '9', video_long: '15', suit_numbers: '2', people_numbers: '1' },
}

const answers = {
  ...{ title: '西湖晨雾', category: '1001', style: ['2001'], scene: '3002', service: '4003' },
  limit: { provinceName: '浙江省', cityName: '杭州市' },
  ...{ desc: '自然光', stylistic: '连衣裙', viewfinder: '断桥', introduce: '林见鹿' },
  ...{ packages: [item], place_name: '断桥', place_address: '北山街' },
}

const frame = () => new Promise(requestAnimationFrame)

/**
 * Checks once per frame and has no time limit: a condition that is never met keeps the caller
 * waiting.
 */
async function until(isReached: () => boolean) {
  while (!isReached()) await frame()
}

/** Also loads the settings, as the main page does long before a series is written. */
export async function signIn(username: string) {
  AppGlobals.currentUser = UserProfile.of({ username })
  await SeriesSettingsCache.ensure()
}

/** Goes through all steps with the chosen photos, as a photographer does, and publishes the series. */
export async function publishSeries() {
  const { files } = document.getElementById('photos') as HTMLInputElement
  const { assets } = await importFiles([...(files ?? [])])
  openSeriesEditor.begin()
  await until(() => document.querySelector('[data-route="/publishSeriesPage"] input') !== null)
  const written = SeriesPublishForm.of(SeriesType.Publish)
  written.change(answers)
  // The first step is left out because `openSeriesEditor.begin` has already led to a page with an
  // input.
  for (const step of seriesSteps.slice(1)) {
    // Earlier steps stay in the document below the new one, so a bar being there proves nothing.
    // With two bars before the step opens, the wait ends at the third.
    const pages = document.querySelectorAll('[data-route] progress[aria-label="进度"]').length
    openStep(step, SeriesType.Publish)
    await until(() => document.querySelectorAll('[data-route] progress[aria-label="进度"]').length > pages)
    if (!step.section) continue
    // `splice` takes the photos out of `assets`, so none is used in two sections. The cover gets
    // four and another section two. Once the photos run out, a section gets an empty list.
    const photos = recordsFromAssets(assets.splice(0, step.section === 'cover' ? 4 : 2))
    await draftPictures().change(step.section, photos)
  }
  // The drafts' photos are uploaded by the queue, which has to be empty before the series is sent.
  await until(() => UploadQueue.tasks.length === 0)
  await submitSeries()
  // Success is judged by the pages: if one can still be popped, the editor has not closed.
  if (navigator.canPop) throw new Error('The series was not published')
}

/** How many milliseconds a typed character takes in the last of this many packages. */
export async function typeInPackages(count: number): Promise<number> {
  SeriesPublishForm.resetForm()
  SeriesPublishForm.of(SeriesType.Publish).change({ ...answers, packages: Array(count).fill(item) })
  openStep(seriesSteps.find(({ title }) => title === '套餐设置') as SeriesStep, SeriesType.Publish)
  const inputs = () =>
    document.querySelectorAll<HTMLInputElement>('[data-route="/addSetsPage"] [aria-label="套餐名称"]')
  await until(() => inputs().length === count)
  const input = inputs()[count - 1] as HTMLInputElement
  // React puts its own setter on an input to remember the last value, and ignores an input event
  // that brings nothing new. The setter of the prototype goes past that memory, so the event below
  // counts as typing.
  const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set
  const times: number[] = []
  for (let letter = 0; letter < 200; letter++) {
    await frame()
    const start = performance.now()
    // The number makes each text differ from the one before, so every event is a real change.
    setValue?.call(input, `轻写真${letter}`)
    input.dispatchEvent(new Event('input', { bubbles: true }))
    // With the layout that follows.
    input.getBoundingClientRect()
    times.push(performance.now() - start)
  }
  navigator.pop()
  await until(() => inputs().length === 0)
  // Of 200 sorted times this is the one at index 100, the upper of the two in the middle, so a few
  // slow frames hardly matter.
  return times.sort((one, other) => one - other)[times.length / 2] ?? Number.NaN
}
