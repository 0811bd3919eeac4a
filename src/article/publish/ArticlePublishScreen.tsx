/*
 * Lets the user write, preview and publish an article. The screen owns the bloc, asks it to load
 * the draft, and shows a spinner until there is one. From then on, data goes in a circle: views
 * and toolbar call the bloc, the bloc emits a state with a new draft, and the editor redraws from
 * it. Elements of blocks that did not change come from a cache.
 */
import { type MouseEvent, type ReactNode, useEffect } from 'react'
import { useBlocState, useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { PublishExtras } from '@/publish/PublishExtras'
import { PublishOptions } from '@/publish/PublishOptions'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { ArticleImageBlockView, ArticleTextBlockView } from './ArticleBlockViews'
import {
  type ArticleDraft,
  type ArticleEditorItem,
  ArticleInputType,
  ArticlePublishBloc,
  ArticleState,
} from './ArticlePublishBloc'
import styles from './ArticlePublishScreen.module.css'
import { previewOf } from './articleBody'
import { pickBlockImages } from './pickBlockImages'
import { submitArticle } from './submitArticle'

/** The editor of an article: texts and photos in any order. */
export function ArticlePublishScreen() {
  const bloc = useOwned(() => new ArticlePublishBloc())
  const state = useBlocState(bloc)
  // `void` drops the promise, since an effect may return only a cleanup function. Another run does
  // no harm once the article is there, because `load` then returns at once.
  useEffect(() => void bloc.load(), [bloc])
  // The editor must wait for the load. Before it, `bloc.article` is a blank draft, and an edit
  // would overwrite the stored one with it.
  return state instanceof ArticleState ? <ArticleEditor bloc={bloc} article={state.article} /> : <SmallSpinner />
}

/** Cached elements: React skips those that are the same, so typing redraws only one block, however long the article is. */
const views = new WeakMap<ArticleEditorItem, ReactNode>()

/**
 * The cache is keyed by the block object, and `edit` makes a new object only for the block it
 * changes. The element made for that one has the same `key`, so React keeps its field and the
 * focus. A view must get what it shows from its block: a further prop that changes by itself would
 * remain stale in a cached element.
 */
function viewOf(bloc: ArticlePublishBloc, block: ArticleEditorItem): ReactNode {
  const View = block.kind === ArticleInputType.image ? ArticleImageBlockView : ArticleTextBlockView
  const view = views.get(block) ?? <View key={block.id} bloc={bloc} block={block} />
  views.set(block, view)
  return view
}

interface ArticleEditorProps {
  bloc: ArticlePublishBloc
  article: ArticleDraft
}

export function ArticleEditor({ bloc, article }: ArticleEditorProps) {
  const { blocks, extras } = article
  // Spaces alone do not count as content, and neither do the three empty blocks of a blank draft.
  const leave = useAskedBack(blocks.some(({ text = '', photos = [] }) => text.trim() !== '' || photos.length > 0))
  return (
    <PageScaffold
      bar={<TitleBar title="发布攻略" onBack={leave} />}
      bottom={
        <>
          <EditingToolbar bloc={bloc} />
          <Actions bloc={bloc} isReady={article.title.trim() !== ''} />
        </>
      }
      className={styles.page}
      scrolls
    >
      <div className={styles.blocks}>{blocks.map((block) => viewOf(bloc, block))}</div>
      <PublishOptions
        kind="article"
        extras={extras}
        onChange={(part) => bloc.change({ extras: PublishExtras.of({ ...bloc.article.extras, ...part }) })}
      />
    </PageScaffold>
  )
}

/** The field keeps the focus, and the keyboard stays. */
const keepFocus = (event: MouseEvent) => event.preventDefault()

/** Shown while the user types. Its buttons add blocks at the end of the article. */
function EditingToolbar({ bloc }: { bloc: ArticlePublishBloc }) {
  // The length is read at the tap, not while rendering, so the block lands at the present end:
  // with three blocks, at place 3.
  const append = (kind: ArticleInputType) => () => bloc.insert(bloc.article.blocks.length, { kind })
  const look = { width: 70, size: 11, color: colors.faint }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps its buttons from taking the focus
    <div className={styles.toolbar} onMouseDown={keepFocus}>
      <PillButton {...look} onTap={append(ArticleInputType.subtitle)}>
        添加副标题
      </PillButton>
      <PillButton {...look} onTap={append(ArticleInputType.content)}>
        添加内文
      </PillButton>
      <PillButton {...look} onTap={() => pickBlockImages(bloc, bloc.article.blocks.length - 1)}>
        添加图片
      </PillButton>
      <button type="button" className={styles.done} onClick={closeKeyboard}>
        完成
      </button>
    </div>
  )
}

interface ActionsProps {
  bloc: ArticlePublishBloc
  isReady: boolean
}

function Actions({ bloc, isReady }: ActionsProps) {
  // Only the title is required. While it is blank, both buttons are grey and get no handler, so a
  // tap does nothing.
  const look = { width: 90, size: 14, color: isReady ? colors.main : colors.faint }
  // Built at the tap, so the preview shows the article as it is then.
  const preview = () => navigator.push(RouteTable.articleDetailPage, { model: previewOf(bloc.article) })
  return (
    <div className={styles.actions}>
      <PillButton {...look} onTap={isReady ? preview : undefined}>
        预览
      </PillButton>
      <PillButton {...look} onTap={isReady ? () => submitArticle(bloc) : undefined}>
        立刻发布
      </PillButton>
    </div>
  )
}
