/*
 * Turns the loaded data of a series into a column of titled sections, in a fixed order from the
 * description to the photographer's other series. Text sections with pictures are built by
 * `describe`; the rest put their own component into a `Section`. Some sections are left out if
 * they lack content. Taps on pictures and on other series go up through the two callbacks, and
 * `scroller` goes down to the parts that depend on the scroll position.
 */
import type { ReactNode, RefObject } from 'react'
import { partTitles, type SeriesSection } from '@/agreed/seriesParts'
import { MeetingPlaceMap } from '@/map/MeetingPlaceMap'
import type { UploadedImage } from '@/models/UploadedImage'
import { Text } from '@/ui/Text'
import { WhenNear } from '@/ui/visual/WhenNear'
import { OtherSeriesStrip } from './OtherSeriesStrip'
import styles from './SeriesDetailTab.module.css'
import { SeriesGuarantees } from './SeriesGuarantees'
import { SeriesPackageCard } from './SeriesPackageCard'
import type { SeriesPageData } from './SeriesPageBloc'
import { SeriesPictureCarousel } from './SeriesPictureCarousel'
import { SeriesServices, useServedGroups } from './SeriesServices'

interface SeriesDetailTabProps {
  data: SeriesPageData
  /** The scrolling element of the page. */
  scroller: RefObject<HTMLElement | null>
  /**
   * `index` counts within `pictures`, the list of one section, not within the pictures of the
   * whole series.
   */
  onImageTap: (pictures: UploadedImage[], index: number) => void
  /** Without it, the photographer's other series take no taps. */
  onOtherSeriesTap?: (spu_id: string | undefined) => void
}

/** The first tab of a series: descriptions, packages, meeting place and services. */
export function SeriesDetailTab({ data, scroller, onImageTap, onOtherSeriesTap }: SeriesDetailTabProps) {
  const { detail, images, other } = data
  // The section key selects both the title and the pictures, while the text is passed separately
  // because the fields of the record have other names: 'view' goes with `viewfinder`, 'intro' with
  // `introduce`. Without a text the title and the carousel still appear.
  const describe = (section: SeriesSection, text: string | undefined) => (
    <Section title={partTitles[section]}>
      {text && (
        <Text size={13} lineHeight={1.8}>
          {text}
        </Text>
      )}
      <WhenNear scroller={scroller} className={styles.pictures}>
        <SeriesPictureCarousel
          pictures={images[section]}
          of="section"
          onTap={(index) => onImageTap(images[section], index)}
        />
      </WhenNear>
    </Section>
  )
  // A hook, so it is called before any condition, even if its groups are then not shown.
  const groups = useServedGroups(detail)
  // The packages use a conditional with `null`, since `length && …` would print a 0 for an empty
  // list. Served groups need at least three entries: two leave the section out, three show it.
  return (
    <div className={styles.tab}>
      {describe('desc', detail.desc)}
      {detail.packages?.length ? (
        <Section title="套餐详情">
          <SeriesPackageCard packages={detail.packages} />
        </Section>
      ) : null}
      {describe('stylistic', detail.stylistic)}
      {describe('view', detail.viewfinder)}
      {describe('intro', detail.introduce)}
      <Section title="Quovix交易保障" isCard>
        <SeriesGuarantees />
      </Section>
      <Section title="集合地点" isCard>
        <MeetingPlaceMap
          name={detail.place_name}
          address={detail.place_address}
          lal={detail.place_lal}
          scroller={scroller}
        />
      </Section>
      <Section title="服务详情" isCard>
        <SeriesServices series={detail} />
      </Section>
      {groups.length >= 3 && (
        <Section title="服务人群" isCard>
          <ul className={styles.groups}>
            {groups.map((group) => (
              <li key={group}>{group}</li>
            ))}
          </ul>
        </Section>
      )}
      {detail.text && (
        <Section title="交通提示" isCard>
          <Text size={13} lineHeight={1.8}>
            {detail.text}
          </Text>
        </Section>
      )}
      {other.length > 0 && <OtherSeriesStrip series={other} scroller={scroller} onTap={onOtherSeriesTap} />}
    </div>
  )
}

interface SectionProps {
  title: string
  /** With a gap to the section above. */
  isCard?: boolean
  children: ReactNode
}

/**
 * The heading and its content share one `section` element; `isCard` changes just its class, not
 * its structure.
 */
function Section({ title, isCard, children }: SectionProps) {
  return (
    <section className={isCard ? styles.card : styles.section}>
      <h2 className={styles.title}>{title}</h2>
      {children}
    </section>
  )
}
