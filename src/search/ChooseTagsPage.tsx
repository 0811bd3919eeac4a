/*
 * Lets the user collect tags by searching or from the history, and hands them to the page that
 * opened it. A typed word goes through suggest to the server, and the answer replaces the history
 * on the screen until a tag is tapped. Taps on both lists end in choose, which checks the tag
 * before adding it. Both ways back run leave, which stores the chosen tags in the history and
 * closes with them. A second, simpler page lists similar tags for a given one.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { isLonger } from '@/agreed/characters'
import { longest, tagTooLong } from '@/agreed/limits'
import { navigator } from '@/core/navigator'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { CancelButton } from '@/ui/bars/CancelButton'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './ChooseTagsPage.module.css'
import { TagHistory } from './SearchHistoryStore'
import { suggestTags, type TagQuery } from './suggestTags'
import { tagOf } from './tagOf'

interface ChooseTagsPageProps {
  /** Tags that are already chosen, without #. */
  tags?: readonly string[]
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/chooseTagsPage': ChooseTagsPageProps
    '/searchTagsPage': TagQuery
  }
}

/**
 * The hint of the search field spells out the same number, so the two have to change together.
 */
const most = 3

/** Asks for the tags of something to publish. Closes with them, also by Back. */
export function ChooseTagsPage({ tags = [] }: ChooseTagsPageProps) {
  const [chosen, setChosen] = useState(tags)
  // The function itself is passed, so React calls it only for the first render, and the stored
  // history is not read again while the page is open.
  const [history, setHistory] = useState(TagHistory.load)
  const [text, setText] = useState('')
  // Undefined means that there is nothing to suggest, and the history is shown instead.
  const [suggestions, setSuggestions] = useState<string[]>()
  // The word asked for last. It is a ref because a suggest call that is still waiting has to see
  // the newest word, not that of its own render.
  const asked = useRef('')
  const suggest = async (word: string) => {
    const typed = tagOf(word)
    // Set before the request and even for an empty word, so that clearing the field also makes a
    // pending answer outdated.
    asked.current = typed
    const found = typed && (await suggestTags({ tag: typed }))
    // Drops an answer if another word has been asked for meanwhile. The typed word itself is
    // always on offer: 胶片 with the answer ['胶片机'] gives ['胶片', '胶片机']. After a failed request the
    // list stays as it was.
    if (found && asked.current === typed) setSuggestions(found.includes(typed) ? found : [typed, ...found])
  }

  const leave = () => {
    TagHistory.addTags(chosen)
    navigator.pop([...chosen])
  }
  // The handler below is registered only once, but has to hand over the tags chosen by then. An
  // effect event sees the latest state; a plain closure would keep the tags of the first render.
  const onBack = useEffectEvent(leave)
  useEffect(
    () =>
      navigator.onBack(() => {
        onBack()
        return true
      }),
    [],
  )

  // The order of the checks decides what remains. A tag that is too long leaves the text and the
  // suggestions; one already chosen closes the suggestions but keeps the text; one too many also
  // clears the text. The second argument is the verb that ends the message, 搜索 or 选择.
  const choose = (tag: string, again: string) => {
    if (isLonger(tag, longest.tag)) return showToast(tagTooLong)
    setSuggestions(undefined)
    if (chosen.includes(tag)) {
      showToast(`您已经添加过此标签,请重新${again}`)
      return
    }
    setText('')
    // With two tags chosen a third is added; with three the list stays as it is.
    if (chosen.length < most) setChosen([...chosen, tag])
    else showToast('添加标签数已经到达上限')
  }
  const askToForget = () =>
    AlertDialogs.showAlert({
      content: '您是否要删除历史标签',
      // Clears the state as well as the store, since the page does not read the store again. Tags
      // that are chosen now still enter the history on leaving.
      onConfirm() {
        TagHistory.clear()
        setHistory([])
      },
    })
  return (
    <PageScaffold bar={<CommonAppBar title={<Text color={colors.secondary}>添加标签</Text>} onBack={leave} />} scrolls>
      <SearchInputBar
        className={styles.search}
        hint="最多可添加3个星球标签"
        value={text}
        onChange={setText}
        onTyped={suggest}
      />
      <section className={styles.chosen}>
        <h2 className={styles.heading}>{chosen.length > 0 && '已选'}</h2>
        {chosen.map((tag) => (
          <RowTile
            key={tag}
            className={styles.tag}
            middle={`#${tag}`}
            trailing={
              <button
                type="button"
                data-small
                className={styles.remove}
                aria-label={`去掉${tag}`}
                onClick={() => setChosen(chosen.filter((other) => other !== tag))}
              >
                X
              </button>
            }
          />
        ))}
      </section>
      {suggestions?.map((tag) => (
        <TagRow key={tag} tag={tag} onTap={() => choose(tag, '搜索')} />
      ))}
      {!suggestions && history.length > 0 && (
        <>
          <h2 className={styles.heading}>
            历史标签
            <DebouncedTapArea data-small aria-label="删除历史标签" onTap={askToForget}>
              <img src={AppImages.searchDelete} alt="" />
            </DebouncedTapArea>
          </h2>
          {history.map((tag) => (
            <TagRow key={tag} tag={tag} onTap={() => choose(tag, '选择')} />
          ))}
        </>
      )}
    </PageScaffold>
  )
}

/**
 * A row that is tapped as a whole, unlike the rows of chosen tags, which have a button for
 * removal.
 */
const TagRow = ({ tag, onTap }: { tag: string; onTap: () => void }) => (
  <RowTile className={styles.tag} middle={`#${tag}`} onTap={onTap} />
)

/** Lists tags similar to a given one, and closes with the tapped one. Not in use yet: no page opens it. */
export function SearchTagsPage(props: TagQuery) {
  // Keeps the first props object. Each render by the parent brings a new one, which would start
  // the effect and its request again.
  const [query] = useState(props)
  const [tags, setTags] = useState<string[]>([])
  useEffect(() => {
    // An empty answer shows the given tag itself, so there is something to tap. Without an answer
    // the list stays empty.
    suggestTags(query).then((found) => found && setTags(found.length > 0 ? found : [query.tag]))
  }, [query])
  return (
    <PageScaffold bar={<TitleBar leading={null} actions={<CancelButton />} flat />} scrolls>
      {tags.map((known) => (
        <TagRow key={known} tag={known} onTap={() => navigator.pop(known)} />
      ))}
    </PageScaffold>
  )
}
