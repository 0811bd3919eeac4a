import { useEffect, useRef } from 'react'
import { createRoot } from 'react-dom/client'
import { inTurn } from '@/core/inTurn'
import './board.css'
import type { Scene, SceneGroup } from './Scene'

/** These groups come first, because they show the product at its best: dialogs and details follow. */
const leading = ['./scenes/entries.tsx', './scenes/lists.tsx']
const placeOf = (file: string) => leading.indexOf(file) + 1 || leading.length + 1

/** Each file in `scenes/` exports `group`. Of the others the largest come first: small ones find room beside each other. */
const sceneGroups = Object.entries(
  import.meta.glob<SceneGroup>('./scenes/*.tsx', { eager: true, import: 'group' }),
).sort(
  ([file, one], [otherFile, other]) => placeOf(file) - placeOf(otherFile) || other.scenes.length - one.scenes.length,
)

/** The URL of a scene on its own, to try it out. */
const sceneAddress = (file: string, { name }: Scene) =>
  `/showcase/scene.html?${new URLSearchParams({ file: file.slice('./scenes/'.length, -'.tsx'.length), scene: name })}`

/** Opens one scene after the other. They share one thread: opened all at once, none of them would show anything for a long time. */
const openInTurn = inTurn(1)

/** Opens its scene when it comes near the window. */
function Phone({ address, name, height = 812 }: Scene & { address: string }) {
  const ref = useRef<HTMLIFrameElement>(null)
  useEffect(() => {
    const frame = ref.current
    if (!frame) return
    const open = () =>
      new Promise((resolve) => {
        frame.addEventListener('stands', resolve, { once: true })
        // A scene that fails must not hold up the others.
        setTimeout(resolve, 5000)
        frame.src = address
      })
    const observer = new IntersectionObserver(
      ([entry]) => {
        if (!entry?.isIntersecting) return
        observer.disconnect()
        openInTurn(open)
      },
      { rootMargin: '400px' },
    )
    observer.observe(frame)
    return () => observer.disconnect()
  }, [address])
  return <iframe ref={ref} title={name} style={{ height }} />
}

/** All scenes side by side. Each has a window of its own, 375 wide: sizes follow the window. */
function Board() {
  return sceneGroups.map(([file, group]) => (
    <section key={file}>
      <h2>{group.title}</h2>
      <div className="scenes">
        {group.scenes.map((scene) => (
          <figure key={scene.name}>
            <Phone address={sceneAddress(file, scene)} {...scene} />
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
