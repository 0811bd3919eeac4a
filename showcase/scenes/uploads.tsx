/*
 * Shows the upload strip at chosen moments, and the upload warning. `Strip` builds a real task
 * with planned steps, marks some as finished and puts it in a plain object that serves as the
 * queue. Nothing is transferred, so the strip stays as drawn.
 */
import { BehaviorSubject } from 'rxjs'
import { planSteps } from '@/media/upload/planSteps'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { type QVUploadImageTaskType, type UploadFault, UploadImageTask } from '@/media/upload/UploadImageTask'
import { showUploadWarning } from '@/media/upload/UploadWarningSheet'
import { DemoPage } from '../DemoPage'
import type { SceneGroup } from '../Scene'
import { States } from '../States'

interface Look {
  type?: QVUploadImageTaskType
  isRunning?: boolean
  fault?: UploadFault
  done?: number
  share?: number
}

const photos = ['photo-011', 'photo-017', 'photo-042', 'photo-033', 'photo-058'].map((name) => `files/seed/${name}.jpg`)

/** The strip over a queue that holds one task, frozen in one moment. */
function Strip({ type = 'uploadTruing', done = 0, share = 0, ...state }: Look) {
  const finishParams = { order_id: 'o1', archive: '相册' }
  const steps = planSteps({ taskType: 'downloadData', sourceItems: photos, finishParams })
  // `slice` copies the array but not the steps, so the answers land on the task's own steps.
  // `done={2}` marks the first two; a number above the step count marks them all.
  for (const step of steps.slice(0, done)) step.answer = {}
  // `state` holds just `isRunning` and `fault`, and only if the scene gave them; otherwise the
  // task keeps its own values.
  const task = Object.assign(new UploadImageTask('demo', type, steps), { lastProgress: { share }, ...state })
  // A `BehaviorSubject` gives its current value to each new subscriber. Nothing calls `next` on it
  // here, so no later change arrives.
  const queue = {
    notifier: new BehaviorSubject({}),
    tasks: [task],
    currentTask: task,
    resume: async () => {},
    removeTask: async () => {},
    takeBack: async () => {},
  }
  return <TransferStatusView queue={queue} types={[type]} />
}

/**
 * `as const` keeps `kind` as the literal `refused`, which the `UploadFault` type needs; a plain
 * object would widen it to `string`.
 */
const unreadable = { kind: 'refused', reason: '“DSC_2043.jpg”无法读取', canSkip: true } as const

export const group: SceneGroup = {
  title: '上传',
  scenes: [
    {
      name: 'TransferStatusView',
      height: 420,
      view: (
        <States
          wide
          of={{
            等待: <Strip />,
            上传: <Strip isRunning done={2} share={0.4} />,
            下载: <Strip type="downloadData" isRunning done={4} />,
            失败: <Strip fault={{ kind: 'passing' }} done={2} />,
            无法读取: <Strip fault={unreadable} done={2} />,
          }}
        />
      ),
    },
    { name: 'UploadWarningSheet', open: () => showUploadWarning(), view: <DemoPage /> },
  ],
}
