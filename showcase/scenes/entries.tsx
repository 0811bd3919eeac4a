/*
 * Builds sample feed entries of several kinds and shows them in the cards of the feed, and shows
 * forwarded notices through the loader for a work's details. The samples are made once, when the
 * module loads, and scenes then hold elements that refer to them. Most samples share two small
 * builders for the author and the pictures, which are exported together with three of the entries.
 * The scene with the author's own work also writes the signed-in user to AppGlobals, which is
 * state outside this module.
 */
import { useState } from 'react'
import { ForwardNotice } from '@/im/database/ForwardNotice'
import { AppGlobals } from '@/models/AppGlobals'
import { ArticleItem } from '@/models/entries/ArticleItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { ImageItem } from '@/models/ImageItem'
import { SeriesDetail } from '@/models/series/SeriesDetail'
import { UserProfile } from '@/models/UserProfile'
import { FeedItemCard } from '@/works/FeedItemCard'
import { WorkDetailLoader } from '@/works/WorkDetailLoader'
import type { Scene, SceneGroup } from '../Scene'
import { States } from '../States'

const nothing = () => {}

/**
 * The name goes into the address without its folder or extension: 'photo-004' becomes
 * files/seed/photo-004.jpg. Width and height describe that picture and are not measured here, so
 * they have to be given in the right proportion.
 */
export const picture = (name: string, width: number, height: number) =>
  ImageItem.of({ img_url: `files/seed/${name}.jpg`, width, height })

/**
 * The face is found by the last three digits of the username, so '100000201' gets
 * files/seed/face-201.jpg. A new username needs a seed picture with that ending.
 */
export const by = (username: string, nickname: string) => ({
  username,
  nickname,
  photo: `files/seed/face-${username.slice(-3)}.jpg`,
})

const longTitle =
  '把二十六岁、一整个夏天的蝉鸣和那条总也走不完的北山街，都留在西湖边的这组胶片里了，谢谢你陪我等到了最后的光'

export const work = WorksItem.of({
  ...by('100000201', '林见鹿'),
  title: '五月的风',
  tags: ['日系', '西湖'],
  upload_tm: '2026-05-02 10:12:33',
  place_name: '杭州市断桥',
  imgs: [picture('photo-004', 1200, 1440)],
  liked_cnt: '328',
  commented_cnt: '14',
  shared_cnt: '9',
})

/**
 * Long values in the name, the title, the tags and the place, with both do_ flags set to '1',
 * where the plain work leaves them out.
 */
const longWork = WorksItem.of({
  ...by('100000305', '米粒妈妈和她的大耳朵小狗'),
  title: longTitle,
  tags: ['日系', '西湖', '胶片', '逆光', '城市夜景', '约拍攻略', '毕业照', '傍晚六点的北山街'],
  upload_tm: '2026-05-02 10:12:33',
  place_name: '云南省大理白族自治州大理市双廊镇玉几岛社区水边的第三个路口',
  imgs: [picture('photo-006', 1440, 1152)],
  liked_cnt: '1234',
  commented_cnt: '999',
  shared_cnt: '128',
  do_thumb_up: '1',
  do_focus: '1',
})

/**
 * A story names its fields differently from a work: topic_tags, create_datetime and site stand
 * where a work has tags, upload_tm and place_name.
 */
export const story = StoryItem.of({
  ...by('100000301', '小鱼'),
  title: '原来我也可以不笑',
  topic_tags: ['日系'],
  create_datetime: '2026-05-28 20:14:09',
  site: '杭州市断桥',
  min_price: '599',
  max_price: '1299',
  imgs: [picture('photo-011', 1152, 1440)],
  liked_cnt: '41',
  commented_cnt: '6',
  shared_cnt: '0',
})

/**
 * The text is a list of blocks, here a single one, and all three counts are '0', so the card is
 * also seen without any reactions.
 */
export const article = ArticleItem.of({
  ...by('100000202', '沈知夏'),
  title: '第一次约拍要准备什么',
  body: [
    {
      content: '先想清楚想留下什么。浅色更稳妥。不要新衣服，穿你穿过很多次、知道怎么坐下的那件。前一晚早点睡，少喝水。',
    },
  ],
  tags: ['约拍攻略'],
  upload_tm: '2026-04-18 21:05:10',
  imgs: [picture('photo-012', 1440, 1080)],
  liked_cnt: '0',
  commented_cnt: '0',
  shared_cnt: '0',
})

const series = SeriesDetail.of({
  ...by('100000205', '江小满'),
  title: '鼓浪屿最早一班船',
  upload_tm: '2026-03-12 18:02:41',
  place_name: '三丘田码头',
  imgs: [picture('photo-017', 1152, 1440)],
  liked_cnt: '999',
  commented_cnt: '4',
  shared_cnt: '12',
})

/**
 * Both callbacks do nothing, so a tap on the avatar or a deletion changes nothing in the scene's
 * own data.
 */
const scene = (name: string, entry: FeedEntry): Scene => ({
  name,
  view: <FeedItemCard model={entry} onAvatarTap={nothing} onDeleted={nothing} />,
  height: 700,
})

/** A work as its author sees it. */
function OwnWork() {
  // The initialiser of useState runs during the first render, before the card below renders, so
  // the card can already find the author of the work as the current user. An effect would run only
  // after the card had rendered once. The state itself is not used.
  useState(() => {
    AppGlobals.currentUser = UserProfile.of({ username: work.username, photo_url: work.photo })
  })
  // The empty imgs must come after the spread to replace the picture. WorksItem.of gets a new
  // object, so the exported work keeps its own list.
  return <FeedItemCard model={WorksItem.of({ ...work, imgs: [] })} onAvatarTap={nothing} />
}

/**
 * A notice is flat: the picture is a plain address instead of a list of image items, and the place
 * goes into from_address.
 */
const forwarded = ForwardNotice.of({
  nid_type: '1',
  title: longTitle,
  img: 'files/seed/photo-004.jpg',
  nickname: work.nickname,
  photo: work.photo,
  from_address: work.place_name,
})

/**
 * The own work is written out instead of using scene(), because it needs a component that sets the
 * user first. The two notices differ in nid_type: '1' comes with picture, author and place, '6'
 * with just a title and a nickname.
 */
export const group: SceneGroup = {
  title: '动态',
  scenes: [
    scene('作品', work),
    scene('作品，很长', longWork),
    scene('故事', story),
    scene('文章', article),
    scene('摄影服务', series),
    { name: '自己的作品，没有照片', view: <OwnWork />, height: 700 },
    {
      name: '聊天里转发的',
      view: (
        <States
          of={{
            作品: <WorkDetailLoader notice={forwarded} sender="100000301" />,
            星球: (
              <WorkDetailLoader
                notice={ForwardNotice.of({ nid_type: '6', title: '日系', nickname: '小鱼' })}
                sender="100000301"
              />
            ),
          }}
        />
      ),
    },
  ],
}
