/*
 * Holds the demo works as compact text, one work a line under the id of its photographer, and
 * parses it into rows when the module is loaded. Each line is cut at its bars into look, title,
 * text and tags; the look is then cut at its space into theme and plate. Nothing is checked on the
 * way, so a slip in a line shows up as a wrong row and not as an error. The rows carry no id or
 * time.
 */
import type { PhotoTheme } from '../drawing/photoNames.ts'
import type { PlateName } from '../drawing/photoPlan.ts'

/**
 * One parsed line. All fields come straight from the text, apart from the author, which is the key
 * the line stands under.
 */
export interface WorkRow {
  /**
   * The account id of the photographer, repeated in each row so that a row can be used without the
   * table it came from.
   */
  author: string
  /**
   * The first word of the line. It is required: a line that begins with a bar would get an empty
   * theme.
   */
  theme: PhotoTheme
  /** What the first picture has to show, where the title names it. */
  plate?: PlateName
  /**
   * The second part of the line, kept as written. Spaces beside the bars would become part of it.
   */
  title: string
  /**
   * The third part. It may hold any punctuation but the bar, which would end it early and push the
   * rest into the tags.
   */
  text: string
  /**
   * Separated by single spaces, so a tag cannot contain a space itself. Their order is that of the
   * line.
   */
  tags: string[]
}

/** By photographer, one work a line: theme and perhaps plate, title, text, tags. */
const lines: Record<string, string> = {
  '100000201': `
portrait meadow|五月的风|傍晚六点的北山街。|日系 西湖
portrait lake-day|湖边的第三把椅子|她说坐一会儿就走，我们坐到了天黑。|日系 西湖 人像
travel lake-mist|雾是今天的主角|来旅拍的汉服姑娘说可惜。能见度五十米，刚好够放下一个人。|西湖 胶片
portrait|晒后|没有补光，也没有补妆。|日系 人像
couple|先吃早餐|豆浆洒了，照片没糊。|情侣 日系
still allium-rose|荷花开败以后|反而更喜欢这个阶段。|静物 西湖
portrait|从断桥走到孤山|汉服旅拍第一站。一千二百步，三十四张，一次回头。|西湖 胶片 人像
family meadow|茶田里的小逃兵|采了三片叶子就宣布下班。|亲子
portrait|二十六岁|她说想留下一点不那么努力的样子。|人像 胶片
pet room|楼下的橘座|营业时间随缘。|猫咪
travel lake-mist|梅雨第九天|湖和天之间只剩一条线。|西湖 雨天
portrait redwood|白衬衫与水杉|一年里只有两周是这个红色。|日系 逆光
couple redwood|水杉林的周末|他不会摆姿势，所以一直在笑。|情侣 逆光
still tulip|窗台上的下午|光走了四十分钟，我也看了四十分钟。|静物 胶片
portrait|风把答案吹走了|问她想要什么风格，她说都行。那就听风的。|日系 人像
portrait|过曝一档|夏天本来就是过曝的。|胶片 日系
travel lake-gold|宝石山上等日出|穿汉服的客人四点半出门，六点零二分亮。|西湖 旅拍
family|爷爷的相机|本来是来拍宝宝百天的。他教我装胶卷，我教他自拍。|亲子 胶片
portrait redwood|听见鹿鸣|第一次来杭州旅拍，汉服是自己缝的。名字也是她送的，贴在这组照片上刚好。|人像 逆光
couple lake-day|杨公堤骑行记|双人自行车是世界上最难的信任测试。|情侣 西湖
still allium|一支没送出去的花|后来插在了工作室的汽水瓶里。|花期 静物
portrait lake-day|把头发交给湖风|杭州旅拍第二天，汉服配湖风。化妆师站在旁边叹气，我站在旁边鼓掌。|日系 西湖`,
  '100000202': `
portrait street-day|武康路的第七棵梧桐|每次路过都想拍，今天终于等到合适的人。|街拍 人像
portrait wall-white|灰墙与她|一盏灯，一把椅子，四十分钟不说话。|黑白写真 人像
city street-night|凌晨一点的便利店|整条街最亮的地方，适合发呆。|城市夜景 街拍
portrait|安静是一种表情|她笑起来很好看，但我更喜欢这张。|人像
wedding sea-dusk|五点四十的外滩|整座城市还没醒，他们已经说完誓言。|婚纱
travel lake-mist|江面起雾了|对岸的楼一栋一栋地消失。|旅拍
portrait|侧脸练习|右边是她，左边也是她。|人像 韩系
still tulip|花市收摊前|十块钱三把，老板说拿去吧。|静物 花期
portrait|旧毛衣|外婆织的，比我们俩年纪都大。|人像 胶片
couple|异地第三年|见面的第一个小时，两个人都有点不好意思。|情侣
still tea|旧信封|邮票比信更早褪色。|静物 胶片
portrait|想要一个背影|因为正面还没准备好。|人像 逆光
travel|滨江的风向标|骑车的人都往南，只有她往北。|旅拍 街拍
portrait|北向天光|画家最喜欢的光，我也是。|人像
still persimmon|最后一颗柿子|画完了，也吃完了。|静物
wedding|头纱比她先到|海边的风大得离谱，照片好得离谱。|婚纱 逆光
portrait|短发第一天|剪掉的那天下午就来拍了。|人像 韩系
portrait|没有修的那一张|她选了原片，我很高兴。|人像
city skyline|高架下的蓝调|日落后二十五分钟。|城市夜景 建筑
graduation|浙江路桥上的四个人|说好毕业后每年回来拍一张。|毕业照
portrait|睡醒的人|故意约在早上八点。|人像 日系
travel sea-grey|崇明的尽头|再往前就是海了。|旅拍 海边
portrait|黑色高领|少即是多，这次是真的。|人像 黑白写真
still tea|茶凉了|聊得太久。|静物
couple street-night|一把伞|一个人的肩膀湿了，两个人都没说。|情侣 雨天
portrait|思南路的窗|住在里面的奶奶借了我们十分钟。|街拍 人像
portrait|双重曝光·其一|她心里有一片山。|人像 胶片
portrait|双重曝光·其二|他心里有一片海。|人像 胶片
city street-night|末班地铁|车厢空下来以后，玻璃就变成了镜子。|城市夜景
portrait room|舞者的休息时间|练功房的灯关了一半。|人像 逆光
travel clouds|云在赶路|我们没有。|旅拍
wedding|领证日|从民政局出来直接到工作室，裙子是路上买的。|婚纱
portrait|作家的手|她写了二十年，先给我看了手。|人像 黑白写真
still shell|修好的花瓶|裂缝也要拍到。|静物
pet|编辑部的猫|负责审稿，也负责睡觉。|猫咪
portrait|冬天的第一束光|照到椅子上是九点十四分。|人像
portrait|不看镜头|看窗外，看手，看一本看过的书。文艺，但是真的在看。|人像 日系
city|桥下|钢铁也有温柔的弧度。|城市夜景 建筑
family|姐姐和妹妹|两个宝宝的百天照。相差四十秒，性格相差四十年。|亲子
portrait wall-red|红|她从来不穿红色，除了今天。|人像
travel sea-day|无人的沙滩|十二月的好处。|海边 旅拍
portrait|读信|信是真的，眼泪也是。|人像 胶片
portrait|练习告别|她要去很远的城市，走之前来拍一张。|人像 逆光
still tulip|白色郁金香|第三天最好看。|静物 花期
couple|他们的十周年|还是当年那件外套。|情侣
portrait room|玻璃后面|哈一口气，写一个字，文艺片都这么开场。|人像 雨天
city skyline|写字楼的最后一盏灯|希望你早点回家。|城市夜景
graduation|学士帽落地之前|合影拍到第六次才抛齐。|毕业照 逆光
portrait|低饱和|把颜色还给秋天。|韩系 人像
portrait|演员的空档期|不演别人的时候，她是谁。|人像
wedding lake-mist|雨中的婚礼|宾客们后来都说，幸好下雨了。|婚纱 雨天
travel sea-blue|岛上的第二天|手机没电以后，海变大了。|海边 旅拍
still camera|木头与光|下午三点的桌面。|静物
portrait|二十岁的自画像|她自己按的快门，我只负责灯。|人像
portrait|风衣|剪裁、风和一点点骄傲。|街拍
portrait|等一个人|没等到，但等到了光。|人像 逆光
city street-night|雨刮器之间|堵车四十分钟的收获。|城市夜景 雨天
family|爸爸的肩膀|宝宝百天，第一次坐上视野最好的座位。|亲子
portrait|歌手|她在两首歌之间笑了一下。|人像 黑白写真
travel sea-dusk|清晨的轮渡|两块钱，八分钟，一整个日出。|旅拍
city street-night|霓虹落在积水里|雨停之后的十分钟，是城市送的。|城市夜景 雨天
portrait|耳环|奶奶传给妈妈，妈妈传给她。|人像
couple|最后一支舞|音乐停了，他们没停。|情侣 逆光
portrait|呼吸|闭上眼睛，数到四。|人像 韩系
travel snow|雪落在湖上|没有声音的一天。|雪山 旅拍
portrait|工作日的她|周一到周五也值得被拍下来。|人像 街拍
city street-night|屋顶上的人|城市在脚下慢慢亮起来。|城市夜景 建筑
portrait|未完成|少拍了一张，留给下次。|人像
wedding|外婆的胸针|别在头纱里面，只有她自己知道。|婚纱
still lemon|柠檬与影子|一个实的，一个更好看。|静物
portrait sea-blue|蓝色时刻|天黑之前的最后一组。|人像 逆光
portrait|好久不见|五年前她是我的第三位客人。|人像 胶片
travel|把夏天留在滨江|明年同一天，同一把长椅。|旅拍`,
  '100000203': `
travel alps-dawn|幺妹峰的早晨|零下十一度，快门冻得比我还慢。|雪山 旅拍
travel alps-dawn|云海七分钟|第八分钟什么都看不见了。|雪山 旅拍
pet|它只看火腿肠|所以火腿肠在镜头上面。|街拍
portrait bamboo|竹影|光被竹子切成了很多片，汉服上也有。|古风 人像
travel snow|垭口|风把话都吹回嘴里。|雪山
pet|窗边值班员|监视楼下的鸽子，全年无休。|猫咪
city|玉林路的尽头|有没有小酒馆不重要，有人等就行。|城市夜景 街拍
travel alps|一个人的营地|晚上十点，星星比城里多六千颗。|雪山 旅拍
still camera|暗房里的红灯|等影像慢慢浮上来的三十秒。|胶片 静物
family snow|第一次看见雪|她问可不可以带一块回家。|亲子 雪山`,
  '100000204': `
portrait wall-red|红墙|汉服的红比墙浅半档，等一个没有人的三秒钟。|古风 人像
portrait street-day|国子监街的自行车|车是借的，笑是自己的。|胶片 街拍
still|冬储大白菜|院子里最体面的静物。|静物
travel snow|昆明湖结冰了|十七孔桥下有金色的光。|旅拍 建筑
business|建筑师|她坚持站在自己的图纸前面。|黑白写真 人像
portrait snow|初雪候补成功|凌晨三点收到通知，六点到了角楼，汉服里面穿着两条秋裤。|古风
business|一张就够|拍了二十四张，她选了第一张。|黑白写真
city street-night|二环的车流|长曝光八秒，谁也没堵着谁。|城市夜景
portrait|五道营的下午|猫在房顶走，我们在下面走，像一部没有台词的文艺片。|胶片 人像`,
  '100000205': `
couple sea-dusk|落日二十分|一年有三百天可以拍，我们选了最红的那天。|情侣 海边
travel sea-day|退潮以后|海把镜子留在了沙滩上。|海边 旅拍
graduation|把帽子扔给海风|有一顶没回来。|毕业照 海边
portrait|沙坡尾的猫步|避风坞里船在晃，她也在晃。|日系 人像
portrait|最早一班船|岛上只有扫落叶的阿姨和我们，想不文艺都难。|胶片 人像
pet room|工作室股东|占股百分之五十一。|猫咪
couple blossom|凤凰花开的路口|一个要留下，一个要走，先拍照。|情侣 花期
still shell|贝壳收藏家|七岁，藏品三百件。|静物 海边
travel sea-blue|蓝眼泪|等了四个晚上。|海边 城市夜景`,
  '100000206': `
travel lake-gold|六点零八分的洱海|像一块没醒的玻璃。|逆光 旅拍
travel wheat|喜洲的风吹麦浪|麦子到腰，人到云里。|旅拍
wedding flowers|头纱自己飞起来了|我只是刚好在洱海边。|婚纱 逆光
family|追一只不存在的羊|宝宝百天，爸爸演羊。|亲子
travel alps-dawn|苍山十九峰|数到第十一座就被云收走了。|雪山 旅拍
still|早市的菌子|认识三种，敢吃两种。|静物
couple redwood|水杉与小船|船夫说再往左一点，他懂构图。|情侣 旅拍
portrait|扎染坊的蓝|想拍得文艺一点，结果手洗了三天还是蓝的。|人像
travel lake-mist|雨季的尽头|彩虹的一头落在双廊。|旅拍 雨天`,
  '100000207': `
portrait|榕树下|树比街老，街比我老。|街拍 人像
family|虾饺上桌|宝宝百天宴，全家抬头的那一秒。|亲子
city street-night|骑楼夜雨|一把伞穿过三种灯光。|城市夜景 雨天
portrait|冻鸳鸯与百叶窗|下午三点的沙面，文艺青年的下班时间。|韩系 人像
still|阿婆的云吞面|碗边有个缺口，用了三十年。|静物 街拍
portrait|粤剧后台|卸妆到一半，她忽然哼了一句。|人像 古风
city skyline|最后一班水巴|珠江把灯都揉碎了。|城市夜景
portrait street-day|不摆拍|真的一张都没摆。|街拍`,
  '100000208': `
business|第三次创业|他说这次想笑着拍。|人像
couple street-night|天桥上的晚风|加班的人从我们身边走过，都笑了一下。|城市夜景 情侣
business|她的第一张名片|二十四岁，合伙人。|人像
city skyline|湾区的蓝调时刻|对岸是另一座城市。|城市夜景 建筑
travel|红树林的候鸟|比我早起，也比我准时。|旅拍 海边
business|实验室里的白大褂|显微镜是真的，紧张也是真的。|黑白写真 人像
couple|下班后来得及|从打卡到日落，中间二十八分钟。|情侣
still|工位上的绿萝|全组最有生命力的同事。|静物`,
  '100000209': `
portrait street-night|上元|灯亮起来的时候，穿汉服的她像从壁画里走下来。|古风 人像
portrait|花钿|画了四十分钟，眨眼只要一秒。|古风
wedding|执子之手|周制婚服，一共十一层。|婚纱 古风
graduation wall-red|城墙上的单车|十三点七公里，骑到最后只剩笑声。|毕业照
portrait blossom|青龙寺的第三场雨|花落了一半，地上更好看。|古风 花期
travel|骊山晚照|关中八景，今天只见到一景。|旅拍 逆光
still|披帛的褶子|带去杭州旅拍的汉服，熨了一个晚上，风一秒钟就改好了。|静物 古风
portrait wall-red|胡旋|汉服的裙摆，转到第七圈才是圆的。|古风 逆光
city street-night|长安的灯|从鼓楼到南门，一盏不少。|城市夜景`,
  '100000210': `
wedding sea-day|石墙与海风|新郎负责按住头纱，新娘负责笑。|婚纱 海边
family|风筝线断了|孩子哭了三秒，然后去追狗。|亲子 海边
travel sea-grey|冬天的海水浴场|只有我和一群冬泳大爷。|海边
wedding redwood|银杏大道|扫街的师傅特意晚来了半小时，拍完刚好去海边。|婚纱
portrait wall-red|大学路的红墙|影子比人先到。|街拍 人像
travel sea-dusk|小麦岛的黄昏|拍完婚纱的新人先走了，草地把声音都收走。|海边 逆光
still|啤酒花|不是花，但是很青岛。|静物
pet|海边长大的狗|见到浪还是会叫。|海边`,
  '100000211': `
portrait lake-mist|细雨平江|伞是道具，雨不是。|雨天 古风
still|花窗|同一扇窗，上午和下午是两幅画。|静物 建筑
wedding|园林里的第一声晨钟|六点入园，七点半就有游客了。|婚纱 古风
travel lake-mist|太湖起风|渔船都回来了，只有云出去。|旅拍
portrait|评弹|听不懂也觉得好听，拍不懂也觉得好看。|古风 人像
couple|摩天轮第二圈|第一圈他忘了说。|情侣 城市夜景
still persimmon|案头清供|一支枯荷，三颗佛手。|静物
portrait bamboo|竹帘之后|她在等茶，我在等风。|古风 人像
city street-night|姑苏的灯船|摇过去，又摇回来。|城市夜景`,
  '100000212': `
city skyline|轻轨穿过晚霞|等了九班车。|建筑 城市夜景
portrait street-night|霓虹色的她|没有补光灯，只有火锅店招牌。|城市夜景 人像
city street-night|十八梯的雨夜|鞋湿了，值得。|城市夜景 雨天
graduation|天台上的我们|合影拍到第三遍，保安大叔也入镜了。|毕业照
city skyline|雾都|名不虚传，伸手不见江北。|城市夜景 山城的雾
portrait|第一位客人|谢谢你相信我。|人像`,
}

/**
 * The keys are whole numbers in text form, and JavaScript lists such keys in ascending order
 * wherever they are written in the object. The rows therefore come by rising author id, and within
 * an author from the first line to the last. The trim removes the line break after the opening
 * quote, which would otherwise give an empty row. It works on the whole block and not on each
 * line: an indented line in the middle would begin with a space and lose its theme, and a blank
 * line between two works would become a row with an empty title.
 */
export const workRows: WorkRow[] = Object.entries(lines).flatMap(([author, text]) =>
  text
    .trim()
    .split('\n')
    .map((line) => {
      // Cuts at each bar and takes the first four parts; a fifth would be dropped without notice.
      // The defaults turn missing parts into empty text, so a line with two bars gives a row
      // without a story's tags and does not throw.
      const [look = '', title = '', story = '', tags = ''] = line.split('|')
      // A look of portrait lake-day gives the theme portrait and the plate lake-day, while
      // portrait alone leaves the plate undefined. The cast only tells the compiler what to
      // expect: a misspelt theme or plate inside the text is not reported here or by the type
      // check.
      const [theme, plate] = look.split(' ') as [PhotoTheme, PlateName?]
      // The tags 日系 西湖 become a list of two. Two spaces in a row would add an empty tag between
      // them, and a line without tags gives a list with one empty text, not an empty list.
      return { author, theme, plate, title, text: story, tags: tags.split(' ') }
    }),
)
