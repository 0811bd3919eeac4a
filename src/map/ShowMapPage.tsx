/*
 * Shows one place on a map that fills the page, as the route '/showMapPage'. The coordinates pass
 * through readPlace, and its answer decides the body: a map centred on the place with a marker
 * there, or only the name and address as text.
 */
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { MapWidget } from './MapWidget'
import { readPlace } from './readPlace'
import styles from './ShowMapPage.module.css'

interface ShowMapPageProps {
  name?: string
  address?: string
  city?: string
  latitude: number
  longitude: number
}

/**
 * Merges the route into the navigator's own interface, which ties this path to the props above.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/showMapPage': ShowMapPageProps
  }
}

/** The meeting place of a shoot, on a large map. */
export function ShowMapPage({ name, address, latitude, longitude }: ShowMapPageProps) {
  // readPlace wants the longitude first. It turns 0 and 0, or a NaN, into undefined, so the page
  // then shows the texts.
  const position = readPlace(`${longitude},${latitude}`)
  return (
    <PageScaffold bar={<CommonAppBar title="集合地点" />}>
      {position ? (
        <MapWidget
          initialCameraPosition={{ target: position, zoom: 11 }}
          marker={{ position, title: name, snippet: address }}
        />
      ) : (
        <div className={styles.texts}>
          <Text size={17} color={colors.dark} weight="medium">
            {name}
          </Text>
          <Text size={13} color={colors.secondary}>
            {address}
          </Text>
        </div>
      )}
    </PageScaffold>
  )
}
