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
 * The services that every function of the server may use. Areas and the demo data get the whole `LocalServer`; other code asks for this
 * interface, and names the services that it needs besides: `Ground & { chat: Chat }`. So dependencies are visible, and have no cycles.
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
