/*
 * Writes comments, replies and likes under entries that already exist, so it has to run after they
 * are planted. A few of the newest works get a fixed set, among them one very long list, one very
 * long text and one work left empty; older entries then get a random handful. Times, authors and
 * texts come from the garden's shared random sequence, so one more or one fewer draw changes
 * everything drawn after it.
 */
import { hour } from '../clock.ts'
import type { Entry } from '../tables/entries.ts'
import type { Comment } from '../tables/reactions.ts'
import type { Garden } from './garden.ts'
import { quietCount } from './people.ts'
import { quietUsername } from './plantPeople.ts'

const fish = '100000301'
const deer = '100000201'
const sugar = '100000304'

const praises =
  '这个光太舒服了|第三张直接设成壁纸|姐姐笑起来好甜|求问是在哪里拍的呀|胶片感绝了|看完想立刻订票|构图好干净|色调爱了爱了|这是什么神仙摄影师|请问妆造是谁做的|裙子有链接吗|已经收藏，下个月去拍|原来这里还能这样拍|好有故事感|每一张都想放大看|风的形状都拍出来了|想知道是几点拍的|和男朋友说好也去拍一组|前排占座|好温柔的画面|氛围感拉满|请收下我的膝盖|周末能约到吗|人少的时候是几月呀|小时候就住在那附近，想家了|看哭了，想带爸妈去拍|背景虚化好舒服|云也太会配合了|这组可以出画册了|预算多少可以拍到这样|衣服自己带还是工作室有|第一张的眼神杀到我了|照片会说话|已经约上了，期待|天气不好会改期吗|这就是我想要的毕业照|狗狗好乖，怎么做到的|光影教科书|请问底片全送吗|太会抓拍了'.split(
    '|',
  )
const answers =
  '谢谢喜欢～|傍晚六点左右，光最软|可以的，私信我看档期|裙子是客人自己带的|工作日早上人最少|底片全送哦|带一双好走路的鞋就行|下雨也能拍，别有味道|哈哈被你发现了|期待见面|我也觉得第三张最好|链接私信你啦|一起去呀|同问|蹲一个回复|谢谢你认真看完'.split(
    '|',
  )

/** The longest comment that is allowed. */
const longStory =
  '去年秋天，我第一次一个人来到这座城市。那天下着小雨，我在湖边走了很久，手机快没电，也没有人可以说话。后来在桥上遇见一位正在拍照的姑娘，她问我要不要也拍一张。我说我不会摆姿势，她说不用摆，你就看着水面，想一件开心的事。照片里的我头发是湿的，眼睛却很亮。'
    .repeat(9)
    .slice(0, 1000)

/** Top-level comments of one entry, and replies below one of them, for long lists. Most entries have few or none. */
const crowded = 45
const longestThread = 25

/** What people say under works, stories and articles. */
export function plantComments(garden: Garden) {
  const { store, now, ids, chance } = garden
  const { comments, likes, entries } = store.tables
  const stranger = () => quietUsername(chance.whole(0, quietCount - 1))

  // With `floor` the comment is a reply below that one; without it, it stands at the top level.
  const write = (entry: Entry, from: string, text: string, floor?: Comment): Comment => {
    const since = floor?.at ?? entry.publishedAt
    // Squaring the draw moves comments towards the beginning: a draw of 0.5 lands a quarter of the
    // way from `since` to now. A reply counts from its floor and so never comes before it.
    const at = Math.floor(since + chance.next() ** 2 * (now - since))
    // A reply goes to whoever wrote the floor. Someone replying below their own comment addresses
    // the entry's author instead.
    const to = floor?.from === from || !floor ? entry.author : floor.from
    const comment = { id: ids.nextNumber('comment'), entryId: entry.id, from, to, text, at }
    return comments.put(floor ? { ...comment, floorId: floor.id } : comment)
  }
  const like = (comment: Comment, count: number) => {
    // Counting from 0 again for each comment lets the same accounts like several comments, but
    // none likes one comment twice.
    for (let index = 0; index < count; index++) {
      likes.put({ username: quietUsername(index), target: String(comment.id), at: comment.at + hour })
    }
  }

  const newest = entries
    .all()
    .filter((entry) => entry.kind !== 'series' && !entry.isDeleted)
    .sort((one, other) => other.publishedAt - one.publishedAt)
  const works = newest.filter((entry) => entry.kind === 'work')
  // The gap skips the fourth work. `fish` comments on some of these, so her own works are left
  // out.
  const [first, second, third, , fifth] = works.filter((entry) => entry.author !== fish)
  if (!first || !second || !third || !fifth) throw new Error('There are too few works for the comments')

  // There are 40 praises for 45 comments, so the remainder starts the list again at the 41st.
  for (let index = 0; index < crowded; index++) {
    const floor = write(first, stranger(), praises[index % praises.length] as string)
    if (index === 0) {
      for (let reply = 0; reply < longestThread; reply++) {
        write(first, reply % 3 === 0 ? first.author : stranger(), chance.pick(answers), floor)
      }
      like(floor, 1234)
    }
    if (index === 1) like(floor, 999)
  }
  write(second, sugar, longStory)
  write(first, fish, '已经约了下个月，好期待！')
  write(third, fish, '这条裙子也太适合海边了')
  write(second, deer, '这个角度学到了')

  // The five newest entries of any kind are passed over here.
  for (const entry of newest.slice(5, 120)) {
    // One entry gets no comments.
    if (entry === fifth || !chance.is(0.7)) continue
    const count = chance.whole(1, 3)
    for (let index = 0; index < count; index++) {
      const floor = write(entry, stranger(), chance.pick(praises))
      if (chance.is(0.3)) write(entry, entry.author, chance.pick(answers), floor)
      if (chance.is(0.2)) like(floor, chance.whole(1, 40))
    }
  }
}
