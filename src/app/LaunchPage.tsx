import { useEffect } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'

export function LaunchPage() {
  useEffect(() => {
    navigator.replace(RouteTable.mainTabPage)
  }, [])
  return null
}
