/*
 * Shows the text fields, the code input and the search bar in their states. The inputs take
 * `value` and `onChange`, so small wrappers hold the text in state and let a scene give just its
 * starting text. Asking for a code goes to `sent`, which succeeds at once. The counting state is
 * reached by a real click on the link rather than by a prop.
 */
import { type ComponentProps, useLayoutEffect, useRef, useState } from 'react'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { colors } from '@/ui/colors'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { SmsCodeInput } from '@/ui/controls/SmsCodeInput'
import { SmsCodeLink } from '@/ui/controls/SmsCodeLink'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import type { SceneGroup } from '../Scene'
import { States } from '../States'
import styles from './typing.module.css'

/**
 * Resolves to true without sending anything, so each request counts as a success.
 */
const sent = async () => true

const meeting = '下午四点半在断桥东侧的柳树下见，穿浅色衣服会更好看。拍到日落，大约两个小时；下雨就改到第二天同一时间。'

/**
 * `value` and `onChange` are removed because `Field` supplies them itself; a scene sets only
 * `text`, the first value.
 */
type FieldProps = Omit<ComponentProps<typeof AppTextField>, 'value' | 'onChange'> & { text?: string }

function Field({ text = '', ...props }: FieldProps) {
  // `text` is read on the first render only; typing then changes the state. Below, `value` and
  // `onChange` come after the spread, so they win over props of the same name.
  const [value, setValue] = useState(text)
  return <AppTextField {...props} value={value} onChange={setValue} />
}

function Search({ text = '', ...props }: ComponentProps<typeof SearchInputBar> & { text?: string }) {
  const [value, setValue] = useState(text)
  return <SearchInputBar {...props} value={value} onChange={setValue} />
}

/**
 * Both props have defaults, so a scene names only what differs: `482` fills half of a six-digit
 * code, `482913` all of it, and `5120` replaces the full phone number.
 */
function Code({ typed = '', mobile = '13857120926' }) {
  const [code, setCode] = useState(typed)
  return (
    <div className={styles.code}>
      <SmsCodeInput mobile={mobile} value={code} onChange={setCode} onRequestCode={sent} />
    </div>
  )
}

/** The fields for phone number and code, as on the login pages. */
function CodeRow({ text = '', counting = false }) {
  const ref = useRef<HTMLDivElement>(null)
  const [mobile, setMobile] = useState(text)
  const [code, setCode] = useState('')
  // A layout effect runs when the DOM is in place but before the browser paints, so the link is
  // clicked before it is first seen. `:scope > button` matches only a direct child of the row, not
  // a button nested in the text field. The link must therefore keep its button at the top level;
  // if none is found, nothing happens. The phone number is already there, since `text` set the
  // state in the first render.
  useLayoutEffect(() => {
    if (counting) ref.current?.querySelector<HTMLElement>(':scope > button')?.click()
  }, [counting])
  // Shared by both fields so that phone number and code look alike; only the hint, the length
  // limit and the state differ.
  const look = { size: 16, height: 49, kind: TextInputKind.number, showDivider: false }
  return (
    <div className={styles.form}>
      <div>
        <AppTextField {...look} hint="输入手机号" maximumLength={20} value={mobile} onChange={setMobile} />
      </div>
      <div ref={ref}>
        <AppTextField {...look} hint="输入验证码" maximumLength={6} value={code} onChange={setCode} />
        <SmsCodeLink mobile={mobile} onRequestCode={sent} />
      </div>
    </div>
  )
}

const cancel = <DebouncedTapArea data-small>取消</DebouncedTapArea>

/**
 * The last two search bars skip the `Search` wrapper: they act as buttons, with `onTap` and no
 * `onChange`, so no text state is needed.
 */
export const group: SceneGroup = {
  title: '输入',
  scenes: [
    {
      name: 'SmsCodeInput',
      height: 615,
      view: (
        <States
          of={{
            空白: <Code />,
            输入中: <Code typed="482" />,
            已填满: <Code typed="482913" />,
            号码过短: <Code mobile="5120" />,
          }}
        />
      ),
    },
    {
      name: 'SmsCodeLink',
      height: 480,
      view: (
        <States
          wide
          of={{
            未填手机号: <CodeRow />,
            可获取: <CodeRow text="13857120926" />,
            倒计时: <CodeRow text="13857120926" counting />,
          }}
        />
      ),
    },
    {
      name: 'AppTextField',
      height: 812,
      view: (
        <States
          of={{
            空白: <Field hint="输入手机号" kind={TextInputKind.number} maximumLength={20} size={16} />,
            已输入: <Field text="13857120926" kind={TextInputKind.number} maximumLength={20} size={16} />,
            密码: <Field text="Xihu2026Photo" kind={TextInputKind.password} size={16} />,
            居中: <Field text="杭州西湖日系胶片写真" align="center" maximumLength={18} size={17} color={colors.dark} />,
            很长: <Field text="所在城市、摄影服务类别与风格特色写在一行里也不会把页面撑宽" size={14} />,
            多行: <Field hint="说点什么…" lines={100} height={80} showDivider={false} />,
            多行已输入: <Field text={meeting} lines={100} height={80} maximumLength={450} showDivider={false} />,
          }}
        />
      ),
    },
    {
      name: 'SearchInputBar',
      height: 640,
      view: (
        <States
          wide
          of={{
            空白: <Search hint="搜索用户" />,
            带取消: <Search hint="搜索「杭州汉服旅拍」试试" trailing={cancel} />,
            已输入: <Search text="汉服" trailing={cancel} />,
            很长: <Search text="西湖边日出时分的日系胶片写真与汉服旅拍" trailing={cancel} />,
            低: <Search hint="请输入地点名称" height={30} />,
            没有底色: <Search bare hint="搜索" />,
            仅作按钮: <SearchInputBar hint="搜索「星球」试试" onTap={() => {}} trailing={cancel} />,
            按钮上的词: <SearchInputBar value="杭州汉服旅拍" onTap={() => {}} trailing={cancel} />,
          }}
        />
      ),
    },
  ],
}
