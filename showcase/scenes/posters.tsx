/*
 * Renders a share poster for each kind of record and shows the results side by side. `posters`
 * maps a caption to a record; `Posters` sets the current user and gives each record to a `Poster`,
 * which asks `PosterRenderer` for a file and shows it through an object URL. The user has to be
 * set before the first poster is rendered.
 */
import { useEffect, useState } from 'react'
import { AppGlobals } from '@/models/AppGlobals'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { CameristSummary } from '@/models/entries/CameristSummary'
import { CircleItem } from '@/models/entries/CircleItem'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { ImageItem } from '@/models/ImageItem'
import { UploadedImage } from '@/models/UploadedImage'
import { UserProfile } from '@/models/UserProfile'
import { PosterRenderer } from '@/share/PosterRenderer'
import { SeriesShareContent } from '@/share/SeriesShareContent'
import { InvitationShareInfo, type Shareable } from '@/share/shareContent'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import type { SceneGroup } from '../Scene'
import styles from './posters.module.css'

const picture = (name: string) => `files/seed/${name}.jpg`
const imgs = (name: string) => [ImageItem.of({ img_url: picture(name) })]
const fish = { username: '100000301', nickname: '小鱼', photo: picture('face-301') }
const deer = { username: '100000201', nickname: '林见鹿', photo: picture('face-201') }
/**
 * Holds long values for a name, a title and a place, to show how posters cope with them. It has no
 * `id`, so the work that uses it adds one.
 */
const long = {
  username: '100000305',
  nickname: '米粒妈妈和她的大耳朵小狗',
  photo: picture('face-305'),
  title: '把二十六岁、一整个夏天的蝉鸣和那条总也走不完的北山街，都留在西湖边的这组胶片里了',
  place_name: '云南省大理白族自治州大理市双廊镇玉几岛社区水边的第三个路口',
}

/**
 * `values` are assigned after `from` has built the content, so they win over what it derived. Each
 * call makes a new object, so the `directSale` variant leaves the plain one untouched.
 */
const series = (values: Partial<SeriesShareContent>) =>
  Object.assign(
    SeriesShareContent.from(
      { title: '杭州西湖日系胶片写真', spu_id: 's1007' },
      { ...deer, photo_url: deer.photo, location: '浙江省,杭州市' },
      [UploadedImage.of({ img_url: picture('photo-017') })],
    ),
    values,
  )

/**
 * Each key is both the caption and the React key. The records are made once at load, so their
 * identity stays the same between renders and `Poster` doesn't render its file again.
 */
const posters: Record<string, Shareable> = {
  作品: WorksItem.of({ ...deer, id: 'w1', title: '五月的风', place_name: '杭州市断桥', imgs: imgs('photo-004') }),
  '作品，很长': WorksItem.of({ ...long, id: 'w2', imgs: imgs('photo-006') }),
  '作品，没有照片': WorksItem.of({ ...deer, id: 'w3', title: '五月的风' }),
  故事: StoryItem.of({ ...fish, id: 't1', title: '原来我也可以不笑', site: '杭州市断桥', imgs: imgs('photo-011') }),
  文章: ArticleItem.of({
    ...{ ...deer, id: 'a1', title: '第一次约拍要准备什么', place_name: '杭州市' },
    body: [{ imgs: [picture('photo-012')] }],
  }),
  摄影服务: series({}),
  免佣直销: series({ shareKind: 'directSale' }),
  星球: CircleItem.of({ circle_id: 'c1', circle_name: '日系', imgs: imgs('photo-020') }),
  '星球，没有照片': CircleItem.of({ circle_id: 'c1', circle_name: '日系' }),
  用户: UserProfile.of({ ...fish, photo_url: fish.photo, fans_cnt: '128' }),
  直销的摄影师: UserProfile.of({ ...deer, photo_url: deer.photo, shareKind: 'directSale' }),
  摄影师: CameristSummary.of({ ...deer, score: '4.9', fans_cnt: '12345', imgs: imgs('photo-014') }),
  邀请好友: InvitationShareInfo.of({
    ...{
      ...fish,
      code: 'K2M9XR',
      title: '我在Quovix预约摄影师，你来了吗?',
      cover: picture('invite-1'),
      num: '1',
      tab: 1,
    },
  }),
  '邀请，名字很长': InvitationShareInfo.of({ ...long, code: 'P7H3QD', title: '我在Quovix，你来了吗?', tab: 0 }),
}

function Poster({ record }: { record: Shareable }) {
  const [address, setAddress] = useState<string>()
  // Runs after mount and again only when `record` is another object. Until the promise resolves,
  // `address` is undefined and the spinner shows.
  useEffect(() => {
    PosterRenderer.render(record).then((file) => setAddress(URL.createObjectURL(file)))
  }, [record])
  return address ? <img src={address} alt="" /> : <SmallSpinner />
}

function Posters() {
  // The initializer of `useState` is used for its timing: it runs during the first render, before
  // the children render. An effect here would come too late, since React runs the effects of
  // children before those of their parent.
  useState(() => {
    AppGlobals.currentUser = UserProfile.of({ ...fish, photo_url: fish.photo, location: '浙江省,杭州市' })
  })
  return (
    <div className={styles.posters}>
      {Object.entries(posters).map(([name, record]) => (
        <figure key={name} className={styles.poster}>
          <Poster record={record} />
          <figcaption>{name}</figcaption>
        </figure>
      ))}
    </div>
  )
}

export const group: SceneGroup = { title: '分享', scenes: [{ name: '海报', view: <Posters />, height: 2044 }] }
