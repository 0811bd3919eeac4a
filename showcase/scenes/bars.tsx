/*
 * Lines up the two kinds of top bar, CommonAppBar and TitleBar, each in a set of labelled states
 * such as a long title, a missing back button or a search field. Small helpers supply the actions
 * on the right, so the states differ mainly in the props handed to the bar itself. The keys of
 * each `of` object label the states.
 */
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import type { SceneGroup } from '../Scene'
import { States } from '../States'
import styles from './bars.module.css'

/**
 * A text action without an `onTap`, there for the room it takes beside the title. It is a function
 * because the words differ from bar to bar.
 */
const word = (text: string) => <DebouncedTapArea data-small>{text}</DebouncedTapArea>

/**
 * One element serves two bars: React elements are plain descriptions, so each place still gets its
 * own DOM nodes. The empty `alt` keeps the picture silent, as the label already names the button.
 */
const more = (
  <DebouncedTapArea data-small aria-label="更多">
    <img src={AppImages.userCenterShare} alt="" className={styles.more} />
  </DebouncedTapArea>
)

/**
 * Meant to be wider than the room a bar leaves it, so that the title has to give way to the
 * actions.
 */
const longTitle = '西湖边的日系胶片写真，两小时跟拍，含二十张精修与全套妆造'

export const group: SceneGroup = {
  title: '顶栏',
  scenes: [
    {
      name: 'CommonAppBar',
      height: 590,
      view: (
        <States
          wide
          of={{
            平时: <CommonAppBar title="我的礼券" />,
            按下: <CommonAppBar title="我的礼券" />,
            带动作: <CommonAppBar title="添加标签" actions={word('完成')} />,
            深色底: <CommonAppBar title="钱包" actions={word('收支明细')} backgroundColor={colors.main} light flat />,
            带进度: (
              <CommonAppBar title="套餐设置" actions={word('保存并退出')} bottom={<i className={styles.progress} />} />
            ),
            标题很长: <CommonAppBar title={longTitle} actions={word('保存并退出')} />,
            无返回: <CommonAppBar title="快捷登录" leading={null} actions={word('随便逛逛')} flat />,
          }}
        />
      ),
    },
    {
      name: 'TitleBar',
      height: 485,
      view: (
        <States
          wide
          of={{
            平时: <TitleBar title="精修影集" />,
            带按钮: (
              <TitleBar
                title="筛选条件"
                actions={
                  <PillButton size={12} width={50} height={24} color={colors.faint} onTap={() => {}}>
                    清除
                  </PillButton>
                }
              />
            ),
            带图标: <TitleBar title="林见鹿" actions={more} />,
            标题很长: <TitleBar title={longTitle} actions={more} />,
            带输入: (
              <TitleBar
                leading={null}
                middle={<SearchInputBar hint="搜索「杭州汉服旅拍」试试" />}
                actions={word('取消')}
              />
            ),
          }}
        />
      ),
    },
  ],
}
