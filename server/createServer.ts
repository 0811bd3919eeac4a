import { activityArea } from './areas/activity.ts'
import { albumsArea } from './areas/albums.ts'
import { applicationsArea } from './areas/applications.ts'
import { articlesArea } from './areas/articles.ts'
import { cashierPagesArea } from './areas/cashierPages.ts'
import { cashiersArea } from './areas/cashiers.ts'
import { chatArea } from './areas/chat.ts'
import { chatGroupsArea } from './areas/chatGroups.ts'
import { chatMessagesArea } from './areas/chatMessages.ts'
import { chatPeopleArea } from './areas/chatPeople.ts'
import { circlesArea } from './areas/circles.ts'
import { commentsArea } from './areas/comments.ts'
import { editSeriesArea } from './areas/editSeries.ts'
import { evaluationsArea } from './areas/evaluations.ts'
import { feedbackArea } from './areas/feedback.ts'
import { feedsArea } from './areas/feeds.ts'
import { followsArea } from './areas/follows.ts'
import { likesArea } from './areas/likes.ts'
import { mainArea } from './areas/main.ts'
import { mapArea } from './areas/map.ts'
import { orderPhotosArea } from './areas/orderPhotos.ts'
import { orderStepsArea } from './areas/orderSteps.ts'
import { ordersArea } from './areas/orders.ts'
import { outsideArea } from './areas/outside.ts'
import { outsideClockArea } from './areas/outsideClock.ts'
import { ownProfileArea } from './areas/ownProfile.ts'
import { passwordArea } from './areas/passwords.ts'
import { paymentsArea } from './areas/payments.ts'
import { profilesArea } from './areas/profiles.ts'
import { publishWorksArea } from './areas/publishWorks.ts'
import { pushArea } from './areas/push.ts'
import { rankingsArea } from './areas/rankings.ts'
import { refundsArea } from './areas/refunds.ts'
import { removalsArea } from './areas/removals.ts'
import { searchArea } from './areas/search.ts'
import { seriesArea } from './areas/series.ts'
import { seriesDraftsArea } from './areas/seriesDrafts.ts'
import { signInArea } from './areas/signIn.ts'
import { staffArea } from './areas/staff.ts'
import { violationsArea } from './areas/violations.ts'
import { walletArea } from './areas/wallet.ts'
import { webArea } from './areas/web.ts'
import { webLoginArea } from './areas/webLogin.ts'
import { wechatArea } from './areas/wechat.ts'
import { wechatMessagesArea } from './areas/wechatMessages.ts'
import { wechatPlatform } from './areas/wechatPlatform.ts'
import { wishesArea } from './areas/wishes.ts'
import { worksArea } from './areas/works.ts'
import { LocalServer, type ServerOptions } from './LocalServer.ts'
import { plantSeeds } from './seeds/plantSeeds.ts'
import { playPast } from './seeds/playPast.ts'
import { mendRecords } from './store/mendRecords.ts'

export async function createServer(options: ServerOptions): Promise<LocalServer> {
  const server = new LocalServer(options)
  const areas = [
    ...[signInArea, passwordArea, wechatArea, activityArea],
    ...[mainArea, feedbackArea, profilesArea, ownProfileArea, worksArea, seriesArea, webArea, webLoginArea],
    ...[publishWorksArea, seriesDraftsArea, editSeriesArea, applicationsArea, orderPhotosArea, albumsArea],
    ...[ordersArea, orderStepsArea, refundsArea, evaluationsArea],
    ...[wishesArea, paymentsArea, walletArea],
    ...[cashiersArea, cashierPagesArea, outsideClockArea],
    ...[commentsArea, articlesArea],
    ...[staffArea, violationsArea],
    ...[feedsArea, circlesArea, rankingsArea, followsArea, likesArea, removalsArea, searchArea],
    ...[chatArea, chatMessagesArea, chatPeopleArea, chatGroupsArea, pushArea],
    ...[outsideArea, wechatPlatform, wechatMessagesArea, mapArea],
  ]
  for (const area of areas) area(server)
  const { store, clock } = server
  // One transaction: when the first start is broken off, the next one begins anew, and never with half of the demo data.
  if (store.isNew) {
    store.inOneGo(() => {
      const orders = plantSeeds(store, clock.now())
      playPast(server, orders)
    })
  }
  mendRecords(server)
  server.http.get('/files/*', { config: { isFile: true } }, (request, reply) => {
    const isStaff = () => server.sessions.accountOf(request, reply)?.isStaff === true
    return server.pictures.answer(request, reply, isStaff)
  })
  return server
}
