import type { FastifyInstance } from 'fastify'
import type { Circles } from './circles.ts'
import type { Clock } from './clock.ts'
import type { Errands } from './errands.ts'
import type { Pictures } from './files/pictures.ts'
import type { Uploads } from './files/uploads.ts'
import type { Sessions } from './people/sessions.ts'
import type { Relations } from './relations.ts'
import type { Ids } from './store/ids.ts'
import type { Store } from './store/store.ts'

/**
 * What every part of the server stands on. Areas and the demo data are handed the whole `LocalServer`; what they use asks for this
 * alone, and names the parts that it needs besides. So one sees what stands on what, and no two parts need each other.
 */
export interface Ground {
  readonly clock: Clock
  readonly store: Store
  readonly ids: Ids
  readonly relations: Relations
  readonly circles: Circles
  readonly sessions: Sessions
  readonly pictures: Pictures
  readonly uploads: Uploads
  readonly errands: Errands
  readonly http: FastifyInstance
}
