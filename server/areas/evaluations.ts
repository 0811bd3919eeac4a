import type { LocalServer } from '../app.ts'
import { timeText } from '../clock.ts'
import { evaluationsFor } from '../orders/evaluationsFor.ts'
import { findOrder } from '../orders/orderParties.ts'
import { imageRecord } from '../records/imageRecord.ts'

/** What customer and photographer say about each other. */
export function evaluationsArea(server: LocalServer) {
  const { store } = server
  const { accounts } = store.tables

  server.on('GET', '/comments/order_comment/', 'user', (call) => {
    const { order, party } = findOrder(server, call)
    const { story, evaluation } = evaluationsFor(server, order, party)
    const common = (username: string, at: number, stars: number, content: string) => ({
      photo: accounts.get(username)?.photo ?? '',
      nickname: accounts.get(username)?.nickname ?? '',
      create_datetime: timeText(at),
      consumer_id: order.customer,
      global_stars: String(stars),
      order_id: order.id,
      content,
    })
    const stars = (given: number | undefined) => (given ? String(given) : '')
    return {
      story_info: story
        ? {
            ...common(order.customer, story.publishedAt, story.stars?.overall ?? 0, story.text),
            title: story.title,
            topic_tags: story.tags,
            site: story.placeName,
            at_users: story.mentions.flatMap((username) => accounts.get(username)?.nickname ?? []),
            camerist_stars: stars(story.stars?.photographer),
            dresser_stars: stars(story.stars?.dresser),
            truing_stars: stars(story.stars?.retouching),
            imgs: story.pictures.map(imageRecord),
          }
        : {},
      ...(evaluation && {
        camerist_evaluation_info: {
          ...common(order.photographer, evaluation.at, evaluation.stars, evaluation.text),
          ...{ title: '', topic_tags: [], site: '', at_users: [] },
          ...{ camerist_stars: '', dresser_stars: '', truing_stars: '', imgs: [] },
        },
      }),
    }
  })
}
