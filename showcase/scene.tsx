import { useEffect } from 'react'
import { createRoot } from 'react-dom/client'
import { AppProviders } from '@/app/AppProviders'
import { generateRoute } from '@/app/routes'
import { navigator, type RouteArgs } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { databaseState } from '@/platform/database'
import { loadFonts } from '@/ui/loadFonts'
import '@/ui/theme.css'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { PlainPage } from '@/ui/visual/PlainPage'
import type { Scene, SceneGroup } from './Scene'

// Only the file of the scene: the board opens all scenes at once.
const files = import.meta.glob<SceneGroup>('./scenes/*.tsx', { import: 'group' })

async function findScene(): Promise<Scene | undefined> {
  const wanted = new URLSearchParams(window.location.search)
  const group = await files[`./scenes/${wanted.get('file')}.tsx`]?.()
  return group?.scenes.find(({ name }) => name === wanted.get('scene'))
}

function SceneView({ view, open }: Scene) {
  useEffect(() => {
    open?.()
  }, [open])
  return view
}

/** Shows the scene as the first page. Pages that it opens move as in the app, and can be closed again. */
function show(scene: Scene | undefined) {
  const pageOf = ({ name, arguments: args }: RouteArgs) => {
    if (name === RouteTable.mainTabPage && scene) return <SceneView {...scene} />
    const Page = scene?.pages?.[name]
    return Page ? <Page {...args} /> : <PlainPage title={name} />
  }
  const look = (settings: RouteArgs) => ({ ...generateRoute(settings), page: pageOf(settings) })
  if (!scene?.hasDatabase) databaseState.next('elsewhere')
  navigator.start(look, RouteTable.mainTabPage)
  const root = createRoot(document.getElementById('root') as HTMLElement)
  root.render(scene?.hasDatabase ? <AppProviders /> : <PageStack />)
  // Tells the board to open its next scene.
  window.frameElement?.dispatchEvent(new Event('stands'))
}

loadFonts()
// No `await` at the top level of this file: in the build the scenes import it, and each would wait for the other.
findScene().then(show)
