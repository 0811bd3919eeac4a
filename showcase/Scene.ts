import type { ReactNode } from 'react'

/** One view in one state, on a phone of its own. */
export interface Scene {
  name: string
  view?: ReactNode
  /** For what opens over a page: a dialog, a sheet. Runs when the view stands. */
  open?: () => void
  /** Of the phone, in pixels of the design; 812 when left out. Small views take less. */
  height?: number
}

/** The scenes of a group, in the order of the board. */
export interface SceneGroup {
  title: string
  scenes: Scene[]
}

/** Each file in `scenes/` exports `group`. */
export const sceneGroups = Object.values(
  import.meta.glob<SceneGroup>('./scenes/*.tsx', { eager: true, import: 'group' }),
)

/** The address of a scene on its own, to be tried with a finger. */
export const sceneAddress = (group: SceneGroup, scene: Scene) =>
  `/showcase/scene.html?${new URLSearchParams({ group: group.title, scene: scene.name })}`
