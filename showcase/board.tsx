import { createRoot } from 'react-dom/client'
import './board.css'
import type { Scene, SceneGroup } from './Scene'

/** Each file in `scenes/` exports `group`. The largest come first: small ones find room beside each other. */
const sceneGroups = Object.entries(
  import.meta.glob<SceneGroup>('./scenes/*.tsx', { eager: true, import: 'group' }),
).sort(([, one], [, other]) => other.scenes.length - one.scenes.length)

/** The address of a scene on its own, to be tried with a finger. */
const sceneAddress = (file: string, { name }: Scene) =>
  `/showcase/scene.html?${new URLSearchParams({ file: file.slice('./scenes/'.length, -'.tsx'.length), scene: name })}`

/** All scenes side by side. Each has a window of its own, 375 wide: sizes follow the window. */
function Board() {
  return sceneGroups.map(([file, group]) => (
    <section key={file}>
      <h2>{group.title}</h2>
      <div className="scenes">
        {group.scenes.map((scene) => (
          <figure key={scene.name}>
            <iframe
              src={sceneAddress(file, scene)}
              title={scene.name}
              loading="lazy"
              style={{ height: scene.height ?? 812 }}
            />
            <figcaption>
              <a href={sceneAddress(file, scene)}>{scene.name}</a>
            </figcaption>
          </figure>
        ))}
      </div>
    </section>
  ))
}

createRoot(document.getElementById('board') as HTMLElement).render(<Board />)
