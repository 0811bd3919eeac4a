import { createRoot } from 'react-dom/client'
import './board.css'
import { sceneAddress, sceneGroups } from './Scene'

/** All scenes side by side. Each has a window of its own, 375 wide: sizes follow the window. */
function Board() {
  return sceneGroups.map((group) => (
    <section key={group.title}>
      <h2>{group.title}</h2>
      <div className="scenes">
        {group.scenes.map((scene) => (
          <figure key={scene.name}>
            <iframe src={sceneAddress(group, scene)} title={scene.name} style={{ height: scene.height ?? 812 }} />
            <figcaption>
              <a href={sceneAddress(group, scene)}>{scene.name}</a>
            </figcaption>
          </figure>
        ))}
      </div>
    </section>
  ))
}

createRoot(document.getElementById('board') as HTMLElement).render(<Board />)
