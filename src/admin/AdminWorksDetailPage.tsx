/*
 * Shows one work or story to staff and deletes it whole or by single pictures. A picture's
 * deletion goes through `deletePicture`; on success the body drops the picture, and when none is
 * left it calls `onEmpty`, which deletes the entry too. Each of these deletions passes the event
 * of the entry's kind, so that lists listening for it can load anew.
 */
import { useRef } from 'react'
import { eventBus, StoriesChangedEvent, WorksChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { StoryItem } from '@/models/entries/StoryItem'
import type { WorksItem } from '@/models/entries/WorksItem'
import { ApiClient } from '@/net/ApiClient'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { AdminWorkBody } from './AdminWorkBody'
import { DeleteAction } from './DeleteAction'
import { deletePicture } from './deletePicture'
import { runStaffAction } from './runStaffAction'

/**
 * The keys double as the `vio_type` of the request, so they cannot be renamed freely.
 */
const kinds = {
  story: { name: '故事', idKey: 'story_id', event: StoriesChangedEvent },
  works: { name: '作品', idKey: 'works_id', event: WorksChangedEvent },
}

/** A user's work or story, which staff may delete, whole or picture by picture. */
export function AdminWorksDetailPage({ entry }: { entry: WorksItem | StoryItem }) {
  const body = useRef<HTMLElement>(null)
  // Relies on a real `StoryItem` instance: a plain object with a story's fields would be sent as a
  // work.
  const vio_type = entry instanceof StoryItem ? 'story' : 'works'
  const { name, idKey, event: ChangedEvent } = kinds[vio_type]
  // With a question staff must confirm first; without one the request goes out at once. The latter
  // follows the last picture, whose deletion was already confirmed.
  const remove = (question?: string) =>
    runStaffAction({
      question,
      confirmText: '删除',
      // The id travels under a key that depends on the kind: a work 'w1' sends `vio_type` 'works'
      // and `works_id` 'w1', a story sends `story_id` instead.
      send: () => ApiClient.delete('/works/violation_delete/', { vio_type, [idKey]: entry.id }),
      done: `${name}删除成功`,
      failed: `${name}删除失败,请重试`,
      event: new ChangedEvent(),
      closesPage: true,
    })
  return (
    <PageScaffold
      bar={
        <CommonAppBar
          title={`${name}详情`}
          onBack={() => {
            // Single pictures may have been deleted, so the lists load anew.
            eventBus.fire(new ChangedEvent())
            navigator.pop()
          }}
          actions={<DeleteAction text={`删除${name}`} onTap={() => remove(`是否删除该${name}?`)} />}
        />
      }
      body={body}
      scrolls
    >
      <AdminWorkBody
        entry={entry}
        scroller={body}
        onDelete={({ img_url }, onDone) => deletePicture(img_url, new ChangedEvent(), onDone)}
        // An entry without pictures is deleted as a whole.
        onEmpty={() => remove()}
      />
    </PageScaffold>
  )
}
