import { BehaviorSubject } from 'rxjs'
import { RouteTable } from '@/core/RouteTable'
import { PhotoBrowserPage } from '@/media/browser/PhotoBrowserPage'
import { planSteps } from '@/media/upload/planSteps'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import {
  QVUploadImageTaskIsolateState as RunState,
  QVUploadImageTaskType as Type,
  UploadImageTask,
} from '@/media/upload/UploadImageTask'
import { showUploadWarning } from '@/media/upload/UploadWarningSheet'
import { DemoPage } from '../DemoPage'
import { MediaDemo } from '../media/MediaDemo'
import type { SceneGroup } from '../Scene'
import { States } from '../States'

interface Look {
  type?: Type
  state: RunState
  done?: number
  share?: number
}

const photos = ['photo-011', 'photo-017', 'photo-042', 'photo-033', 'photo-058'].map((name) => `files/seed/${name}.jpg`)

/** The strip over a queue that holds one task, frozen in one moment. */
function Strip({ type = Type.uploadTruing, state, done = 0, share = 0 }: Look) {
  const steps = planSteps({ taskType: Type.downloadData, sourceItems: photos })
  for (const step of steps.slice(0, done)) step.answer = {}
  const task = Object.assign(new UploadImageTask('demo', type, steps), { isolateState: state, lastProgress: { share } })
  const queue = {
    notifier: new BehaviorSubject({}),
    tasks: [task],
    currentTask: task,
    resume: async () => {},
    removeTask: async () => {},
  }
  return <TransferStatusView queue={queue} types={[type]} />
}

export const group: SceneGroup = {
  title: '上传',
  scenes: [
    {
      name: 'media',
      view: <MediaDemo />,
      pages: { [RouteTable.galleryBrowserPage]: PhotoBrowserPage },
      hasDatabase: true,
    },
    {
      name: 'TransferStatusView',
      height: 420,
      view: (
        <States
          wide
          of={{
            等待: <Strip state={RunState.waiting} />,
            上传: <Strip state={RunState.uploading} done={2} share={0.4} />,
            下载: <Strip type={Type.downloadData} state={RunState.uploading} done={4} />,
            失败: <Strip state={RunState.error} done={2} />,
          }}
        />
      ),
    },
    { name: 'UploadWarningSheet', open: () => showUploadWarning(), view: <DemoPage /> },
  ],
}
