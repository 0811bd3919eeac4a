import { readFileSync } from 'node:fs'

/** A message spoken in the app. The name of its file ends with its seconds. */
export const readVoice = (name: string) => ({
  seconds: name.slice(-2),
  bytes: readFileSync(new URL(`voices/${name}.m4a`, import.meta.url)),
})
