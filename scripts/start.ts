/*
 * Builds first; a static import would start the server before that.
 */
import { build } from './build.ts'

await build()
await import('../server/start.ts')
