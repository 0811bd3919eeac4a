import type { ComponentType, ReactNode } from 'react'

/** One view in one state, on a phone of its own. */
export interface Scene {
  name: string
  view?: ReactNode
  /** For what opens over a page: a dialog, a sheet. Runs when the view stands. */
  open?: () => void
  /** Of the phone, in pixels of the design; 812 when left out. Small views take less. */
  height?: number
  /** What it opens, by the names of the routes. Other pages show their name only. */
  // biome-ignore lint/suspicious/noExplicitAny: the props are the arguments that `navigator.push` has checked
  pages?: Record<string, ComponentType<any>>
  /** The scene uses the database. Only one scene can, because all are open at once, and the database belongs to one window. */
  hasDatabase?: boolean
}

/** The scenes of a group, in the order of the board. */
export interface SceneGroup {
  title: string
  scenes: Scene[]
}
