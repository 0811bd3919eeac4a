import { fileURLToPath } from 'node:url'

/** Photographs and rendered scenes that demo pictures are made from. */
export const plateFile = (name: string) => fileURLToPath(new URL(`../seeds/photos/${name}`, import.meta.url))
