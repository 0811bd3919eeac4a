/*
 * Builds sample users at module level and passes them through one helper that stacks the title bar
 * and the header of a user's home page. The scene at the end shows that pair as a customer's own
 * page, a photographer's own page, a visited page, a page with very long texts, and one with just
 * an id and a nickname.
 */
import { UserProfile } from '@/models/UserProfile'
import { colors } from '@/ui/colors'
import { UserHomeHeader } from '@/user/home/UserHomeHeader'
import { UserTitleBar } from '@/user/home/UserTitleBar'
import type { SceneGroup } from '../Scene'
import { States } from '../States'

/**
 * The last three digits of the id choose the picture: "100000301" gives face-301.jpg.
 */
const face = (username: string) => ({ username, photo_url: `files/seed/face-${username.slice(-3)}.jpg` })

const customer = UserProfile.of({
  ...face('100000301'),
  nickname: '小鱼',
  location: '浙江省,杭州市',
  fans_cnt: '2',
  focus_cnt: '10',
  liked_cnt: '78',
})
const photographer = UserProfile.of({
  ...face('100000202'),
  nickname: '沈知夏',
  location: '上海市',
  score: 4.8,
  fans_cnt: '3604',
  focus_cnt: '86',
  liked_cnt: '12400',
})
const longest = UserProfile.of({
  ...face('100000305'),
  nickname: '米粒妈妈和她的大耳朵小狗',
  location: '新疆维吾尔自治区,克孜勒苏柯尔克孜自治州',
  score: 5,
  fans_cnt: '1234567',
  focus_cnt: '12345',
  liked_cnt: '123456789',
  do_focus: '1',
})

type Action = Parameters<typeof UserTitleBar>[0]['action']

/**
 * The action also decides whose page it is: "share" means someone else's, the others mean the
 * user's own. The photographer is recognised by object identity, so a copy of that record, or the
 * long-named user with a score, gets the customer's header.
 */
const page = (user: UserProfile, action: Action) => (
  <div style={{ backgroundColor: colors.page }}>
    <UserTitleBar user={user} action={action} />
    <UserHomeHeader user={user} isOwn={action !== 'share'} isPhotographer={user === photographer} />
  </div>
)

export const group: SceneGroup = {
  title: '个人主页',
  scenes: [
    {
      name: 'UserHomeHeader',
      height: 1100,
      view: (
        <States
          wide
          of={{
            自己是顾客: page(customer, 'certify'),
            自己是摄影师: page(photographer, 'changeMode'),
            别人: page(photographer, 'share'),
            名字最长并已关注: page(longest, 'share'),
            没有资料: page(UserProfile.of({ username: '100000306', nickname: '方圆' }), 'share'),
          }}
        />
      ),
    },
  ],
}
