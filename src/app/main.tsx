import { createRoot } from 'react-dom/client'
import { AppLogger } from '@/core/AppLogger'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import '@/ui/theme.css'
import { AppProviders } from './AppProviders'
import { connectServices } from './connectServices'
import { launch } from './LaunchPage'
import { generateRoute } from './routes'

/** The entry point. Uncaught errors are only logged, and the app goes on. */
function main() {
  const report = (error: unknown) => AppLogger.info(`catch error = ${error}`)
  window.addEventListener('error', (event) => report(event.error ?? event.message))
  window.addEventListener('unhandledrejection', (event) => report(event.reason))

  connectServices()
  navigator.start(generateRoute, RouteTable.launchPage)
  launch()
  createRoot(document.getElementById('root') as HTMLElement).render(<AppProviders />)
}

main()
