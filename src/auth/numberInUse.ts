import { pageMemory } from './pageMemory'

/** The number that a code was sent to. */
export const numberInUse = pageMemory('mobile')
