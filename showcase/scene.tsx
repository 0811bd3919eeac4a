import { useEffect } from 'react'
import { createRoot } from 'react-dom/client'
import { navigator, PageRouteType, type RouteArgs } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { loadFonts } from '@/ui/loadFonts'
import '@/ui/theme.css'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { PlainPage } from '@/ui/visual/PlainPage'
import { type Scene, sceneGroups } from './Scene'

const wanted = new URLSearchParams(window.location.search)
const group = sceneGroups.find(({ title }) => title === wanted.get('group'))
const scene = group?.scenes.find(({ name }) => name === wanted.get('scene'))

function SceneView({ view, open }: Scene) {
  useEffect(() => {
    open?.()
  }, [open])
  return view
}

/** The scene is the first page; whatever it opens is named and can be left again. */
const look = ({ name }: RouteArgs) => ({
  page: name === RouteTable.mainTabPage && scene ? <SceneView {...scene} /> : <PlainPage title={name} />,
  transition: PageRouteType.cupertino,
  duration: 400,
  swipeBack: true,
  isDialog: false,
})

loadFonts()
navigator.start(look, RouteTable.mainTabPage)
createRoot(document.getElementById('root') as HTMLElement).render(<PageStack />)
