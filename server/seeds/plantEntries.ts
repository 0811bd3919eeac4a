/*
 * Plants series, works, stories and articles, and the circles beside them. Series come first,
 * because works and stories refer to them by id and by their position in `seriesRows`. Pictures
 * are handed out by one shared roll, and random choices come from the garden's one sequence, so
 * the order of the steps shapes the data. Stories also push their orders onto `garden.orders`, to
 * be created later.
 */
import { BookingSource } from '../../src/agreed/BookingSource.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { day, dayText, hour, timeText } from '../clock.ts'
import { demoPicture } from '../drawing/demoPicture.ts'
import { type PhotoTheme, photoName } from '../drawing/photoNames.ts'
import { type City, cities, type Place } from '../map/places.ts'
import { orderId } from '../orders/newOrder.ts'
import type { Work } from '../tables/entries.ts'
import type { Picture } from '../tables/pictures.ts'
import type { Package, Region, Series, SeriesForm } from '../tables/series.ts'
import { articleRows } from './articles.ts'
import { circleRows } from './circles.ts'
import { daysAgo, type Garden } from './garden.ts'
import { customers, photographers } from './people.ts'
import { type PhotoWishes, photoRoll } from './photoRoll.ts'
import { newcomer, quietUsername } from './plantPeople.ts'
import { introductions, type SeriesRow, seriesRows, stylistic } from './series.ts'
import { lakeStories, otherStories } from './stories.ts'
import { type WorkRow, workRows } from './works.ts'

/** Only the first picture has to show the scene `wishes.plate`. */
type TakePictures = (
  photographer: string,
  theme: PhotoTheme,
  count: number,
  at: number,
  wishes?: PhotoWishes,
) => Picture[]

export function plantEntries(garden: Garden) {
  // One roll serves all the functions below, so no photo turns up in two entries. A second roll
  // would begin again with the same numbers.
  const roll = photoRoll()
  // The pictures after the first keep the wished format but not the scene.
  const takePictures: TakePictures = (photographer, theme, count, at, wishes) =>
    Array.from({ length: count }, (_, index) =>
      demoPicture(photoName(roll(photographer, theme, index === 0 ? wishes : { isWide: wishes?.isWide })), at),
    )

  // The result has the same order as `seriesRows`. `suitable` and `plantStories` look up rows and
  // series by the same index, so nothing may be filtered or sorted here.
  const series = seriesRows.map((row) => plantSeries(garden, row, takePictures))
  plantWorks(garden, series, takePictures)
  plantStories(garden, series, takePictures)
  plantArticles(garden, takePictures)
  for (const [name, description] of circleRows) {
    const foundedAt = daysAgo(garden, garden.chance.whole(300, 600))
    garden.store.tables.circles.put({ id: garden.ids.next('c'), name, description, foundedAt })
  }
}

/**
 * Usernames that are in neither list fall back to Hangzhou.
 */
function cityOf(username: string): City {
  return cities[[...photographers, ...customers].find((person) => person.username === username)?.city ?? 'hangzhou']
}

function plantSeries(garden: Garden, row: SeriesRow, takePictures: TakePictures): Series {
  const { store, ids, chance } = garden
  // An ordinary series is at least 290 days old, while works go back 239 days at most and stories
  // 199, so these do not come before the series they show. The newcomer's series are 4 days old
  // and their works up to 3.
  const publishedAt = daysAgo(garden, row.isNew ? 0 : row.author === newcomer ? 4 : chance.whole(290, 410))
  // Landscape is the default; the cover asks for portrait format.
  const take = (theme: PhotoTheme, count: number, wishes: PhotoWishes = { isWide: true }) =>
    takePictures(row.author, theme, count, publishedAt, wishes)
  const series: Series = {
    id: ids.next('s'),
    kind: 'series',
    author: row.author,
    publishedAt,
    isDeleted: false,
    isOnSale: !row.isOffSale,
    form: formOf(garden, row, publishedAt),
    sections: {
      cover: take(row.theme, chance.whole(2, 4), { plate: row.plate, isWide: false }),
      desc: take(row.theme, 3),
      stylistic: take('still', 2),
      view: take(row.theme === 'city' ? 'city' : 'travel', 3),
      intro: take('portrait', 1),
    },
  }
  store.tables.entries.put(series)
  return series
}

/**
 * Two series that were deleted or taken off sale, while links and orders still lead to them, and a work without pictures. They have no
 * likes and comments.
 */
export function plantFormerSeries({ store, ids, now }: Garden) {
  // Needs the entries from `plantEntries`: the models are looked up by id, and the casts hide a
  // missing one from the compiler.
  const { entries } = store.tables
  const putOneLike = (model: string, title: string, change: Partial<Series>) => {
    // The form is taken out so that the copy gets one of its own with the new title, and the model
    // keeps its title. The new id at the end makes this a further entry instead of replacing the
    // model.
    const { form, ...series } = entries.get(model) as Series
    entries.put({ ...series, ...change, form: { ...form, title }, id: ids.next('s') })
  }
  putOneLike(lakeSeries, '断桥残雪写真', { isDeleted: true })
  const tea = entries.get(teaSeries) as Series
  putOneLike(teaSeries, '满觉陇桂花写真', { isOnSale: false, sections: { ...tea.sections, cover: tea.sections.view } })
  // The staff have removed its pictures.
  const work = entries.all().find((entry) => entry.kind === 'work' && entry.author === tea.author) as Work
  entries.put({ ...work, id: ids.next('w'), title: '春天的最后一卷', pictures: [], publishedAt: now - 200 * day })
}

/** The meeting place of a series. In the photographer's own city, the series take turns with the places. */
function meetingPlaceOf(row: SeriesRow): { place: Place; region: Region } {
  // Without `meetAt` no place matches, and the photographer's own city is used. A named place is
  // searched for in all cities, so a series can take place away from home.
  const isMeant = ({ name }: Place) => name === row.meetAt
  const { places, region } = Object.values(cities).find((city) => city.places.some(isMeant)) ?? cityOf(row.author)
  // The position among the photographer's own series. With three places, the first three series
  // get one each and the fourth returns to the first.
  const turn = seriesRows.filter(({ author }) => author === row.author).indexOf(row)
  return { place: places.find(isMeant) ?? (places[turn % places.length] as Place), region }
}

function formOf({ now, chance }: Garden, row: SeriesRow, publishedAt: number): SeriesForm {
  const { place, region } = meetingPlaceOf(row)
  // Counted from now and not from the publication, so closed days and special prices lie in the
  // future whatever the age of the series. The three closed days are drawn from ranges that do not
  // overlap, so they always differ.
  const ahead = (days: number) => dayText(now + days * day)
  const [scene, service] = row.where
  // The draws happen in the order of these properties. Moving one that uses `chance` changes the
  // demo data from there on.
  return {
    title: row.title,
    category: row.category,
    style: row.style,
    limit: region,
    scene,
    service,
    members: row.category === '1004' ? ['5001', '5003'] : row.category === '1008' ? [] : ['5001'],
    others: chance.is(0.5) ? ['6001', '6004'] : ['6004'],
    server_limit: row.category === '1008' ? ['8002', '8004'] : ['8001', '8002', '8003'],
    packages: row.packages.map(packageOf),
    desc: row.desc,
    stylistic: stylistic[row.category] ?? '',
    viewfinder: row.viewfinder,
    introduce: introductions[row.author] ?? '',
    cover: '',
    text: `导航到${place.name}，到了给我打电话，我来接你。`,
    early: '15分钟',
    place_lal: place.at,
    place_name: place.name,
    place_address: place.address,
    place_img: '',
    make_tm: timeText(publishedAt - day),
    bookable: chance.pick(['9000', '9001', '9002', '9003', '9007']),
    time: '10000',
    flash: chance.is(0.5) ? '1' : '0',
    schedule_range: `${dayText(publishedAt)},${ahead(365)}`,
    work_hours: row.theme === 'city' ? '16:00,23:00' : '08:00,18:00',
    workdays: chance.is(0.7) ? [0, 1, 2, 3, 4, 5, 6] : [0, 2, 3, 4, 5, 6],
    can_not_reserve_days: [chance.whole(6, 20), chance.whole(21, 50), chance.whole(51, 90)].map(ahead),
    price_float_days: Object.fromEntries([12, 40, 41].map((days) => [ahead(days), chance.pick(['90', '120', '150'])])),
  }
}

function packageOf(row: SeriesRow['packages'][number], index: number): Package {
  const [title, price, time, negatives, refined, suits, people] = row
  // A time such as `2天` is a number of days: it fills `shoot_day` with `2` and leaves `shoot_hour`
  // empty. Other times go to `shoot_hour` as they are.
  const isDays = time.endsWith('天')
  // An extra photo costs half the price per refined photo, rounded down to tens, but at least 20.
  // At 1200 for 20 photos that is 60 each, so 30; at 600 it is 30 each, which rounds to 10 and is
  // raised to 20. `refined` must not be 0.
  return {
    num: index + 1,
    package_title: title,
    basic_price: String(price),
    shoot_hour: isDays ? '' : time,
    shoot_day: isDays ? time.slice(0, -1) : '',
    negative_numbers: String(negatives),
    refinement_numbers: String(refined),
    suit_numbers: String(suits),
    extra_refinement_per_price: String(Math.max(20, Math.floor(price / refined / 20) * 10)),
    people_numbers: String(people),
    video_long: '0',
  }
}

/** The series with the most photos in works and stories. */
const lakeSeries = 's1007'
/**
 * Ids are given out in the order of `seriesRows`, so a row inserted further up would make these
 * constants point to other series.
 */
const teaSeries = 's1027'
/** A series without works and stories. */
const freshSeries = 's1034'

function plantWorks(garden: Garden, series: Series[], takePictures: TakePictures) {
  const { store, ids, chance } = garden
  const dated = workRows.map((row) => {
    // The exponent draws the works towards the present: a draw of 0.5 gives 79 days, not 120.
    const days = row.author === newcomer ? chance.whole(0, 3) : Math.floor(chance.next() ** 1.6 * 240)
    return { row, publishedAt: daysAgo(garden, days) }
  })
  // Sorted before any id is given out, so that later works also get later ids.
  dated.sort((a, b) => a.publishedAt - b.publishedAt)
  for (const { row, publishedAt } of dated) {
    // May be empty, and then the work belongs to no series.
    const choice = suitable(series, row)
    const about = choice.length > 0 ? chance.pick(choice) : undefined
    // One work in five names no place and gets the coordinates `0,0`.
    const place = chance.is(0.8) ? chance.pick(cityOf(row.author).places) : undefined
    const count = about?.id === lakeSeries ? 4 : chance.pick([1, 1, 2, 3, 3, 4, 6, 9])
    store.tables.entries.put({
      id: ids.next('w'),
      kind: 'work',
      author: row.author,
      publishedAt,
      isDeleted: false,
      title: row.title,
      text: row.text,
      tags: row.tags,
      mentions: chance.is(0.12) ? [chance.pick(['100000301', '100000302', '100000304'])] : [],
      placeName: place?.fullName ?? '',
      placeAt: place?.at ?? '0,0',
      pictures: takePictures(row.author, row.theme, count, publishedAt, { plate: row.plate }),
      madeAt: publishedAt - chance.whole(1, 140) * hour,
      ...(about && about.id !== freshSeries ? { seriesId: about.id } : {}),
    })
  }
}

/** Series of the same photographer that look like the work. */
function suitable(series: Series[], row: WorkRow): Series[] {
  // The index leads from the series back to its row, because the theme is not kept in the series
  // itself.
  return series.filter((entry, index) => entry.author === row.author && seriesRows[index]?.theme === row.theme)
}

/** Stories of half a year, each with its order. */
function plantStories(garden: Garden, series: Series[], takePictures: TakePictures) {
  const { store, ids, chance, diary } = garden
  // `storytellers` counts places in this joined list, so customers are assigned before the
  // sorting. A story added to `lakeStories` shifts the places of all those in `otherStories`.
  const rows = [...lakeStories, ...otherStories]
    .map((row, index) => ({
      row,
      customer: storytellers[index] ?? quietUsername(index * 53),
      publishedAt: daysAgo(garden, Math.floor(chance.next() ** 1.3 * 200)),
    }))
    .sort((a, b) => a.publishedAt - b.publishedAt)
  // For some, the photographer has not rated the customer.
  const unanswered = [...rows.slice(0, 5), rows.find(({ customer }) => customer === storytellers[0])]
  // The rows are sorted by now, so these are the three newest stories of the seventh series that
  // quiet accounts tell.
  const directSales = rows.filter(({ row, customer }) => row.series === 7 && !isKnown(customer)).slice(-3)
  for (const told of rows) {
    const { row, customer, publishedAt } = told
    const about = series[row.series - 1]
    if (!about) throw new Error(`No series ${row.series}`)
    const item = chance.pick(about.form.packages)
    // The search begins 6 to 14 days before the story and goes back day by day until the
    // photographer is free, so the shoot never moves to a day after that. Taking the stories in
    // another order would give them other times.
    const beginsAt = diary.take(about, item, publishedAt - chance.whole(6, 14) * day, -1)
    const order = {
      number: ids.nextNumber('order'),
      customer,
      seriesId: about.id,
      packageNum: item.num,
      createdAt: beginsAt - chance.whole(3, 20) * day,
      beginsAt,
      status: unanswered.includes(told) ? OrderStatus.ratedByCustomer : OrderStatus.ratedByBoth,
      changedAt: publishedAt,
      activity: directSales.includes(told) ? BookingSource.directSale : BookingSource.none,
    } as const
    garden.orders.push(order)
    // The order itself is created later, but its id follows from number and creation time. Photos
    // and story can therefore refer to it already, as long as both values stay as they are in the
    // plan.
    const id = orderId(order.number, order.createdAt)
    const theme = seriesRows[row.series - 1]?.theme ?? 'portrait'
    const pictures = takePictures(about.author, theme, about.id === lakeSeries ? 2 : 3, publishedAt)
    // The story shows what the photographer has delivered.
    for (const picture of pictures) store.tables.orderPhotos.put({ orderId: id, kind: 'refined', picture })
    // Six of nine are 5, two are 4 and one is 3.
    const overall = chance.pick([5, 5, 5, 5, 5, 5, 4, 4, 3])
    // At most one star from the overall rating and kept within 3 to 5: an overall 5 gives 4 or 5.
    // The photographer's stars are also never below the overall rating.
    const near = () => Math.min(5, Math.max(3, overall + chance.whole(-1, 1)))
    store.tables.entries.put({
      id: ids.next('t'),
      kind: 'story',
      author: customer,
      publishedAt,
      isDeleted: false,
      title: row.title,
      text: row.text,
      tags: about.id === lakeSeries ? ['西湖', '日系'].slice(0, chance.whole(1, 2)) : [],
      mentions: [],
      placeName: about.form.place_name,
      placeAt: about.form.place_lal,
      pictures,
      orderId: id,
      seriesId: about.id,
      stars: { overall, photographer: Math.max(overall, near()), dresser: near(), retouching: near() },
    })
  }
}

/**
 * `customers` are the accounts listed by name; everyone else who tells a story is a quiet account.
 */
const isKnown = (username: string) => customers.some((person) => person.username === username)

/** Stories of customers who can sign in, by their place in the list. The others are by quiet accounts. */
const storytellers: Record<number, string> = {
  0: '100000301',
  3: '100000304',
  12: '100000308',
  17: '100000301',
  20: '100000307',
  33: '100000301',
  47: '100000305',
  66: '100000303',
}

function plantArticles(garden: Garden, takePictures: TakePictures) {
  const { store, ids, chance } = garden
  const usualCount = articleRows.filter(({ days }) => days === undefined).length
  articleRows.forEach((row, index) => {
    // With ten undated rows, the first is 114 days old and the tenth 15, in steps of 11. `index`
    // counts the dated rows too, so those belong at the end: one placed further up would make the
    // rows after it 11 days younger.
    const usualAge = row.author === newcomer ? 1 : 4 + (usualCount - index) * 11
    const publishedAt = daysAgo(garden, row.days ?? usualAge)
    const pictures = takePictures(
      row.author,
      row.theme,
      row.blocks.filter((block) => block === '▣').length,
      publishedAt,
    )
    // Each `▣` below takes the next address off this list. One picture was taken per `▣`, so the
    // list comes out even, and the body shows the pictures in the order in which the entry keeps
    // them.
    const addresses = pictures.map((picture) => picture.url)
    const blocks = row.blocks.map((block) => {
      if (block === '▣') return { imgs: [addresses.shift()] }
      return block.startsWith('#') ? { subtitle: block.slice(1) } : { content: block }
    })
    // Articles with `mentions` always get a place and skip the draw; of the others, about four in
    // ten get one.
    const place = row.mentions || chance.is(0.4) ? chance.pick(cityOf(row.author).places) : undefined
    store.tables.entries.put({
      id: ids.next('a'),
      kind: 'article',
      author: row.author,
      publishedAt,
      isDeleted: false,
      title: row.title,
      body: JSON.stringify(blocks),
      tags: row.tags,
      mentions: row.mentions ?? [],
      placeName: place?.fullName ?? '',
      placeAt: place?.at ?? '0,0',
      pictures,
    })
  })
}
