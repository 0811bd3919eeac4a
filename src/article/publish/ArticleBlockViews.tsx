/*
 * Draws the blocks of the article editor: a text field for a title, subtitle or paragraph, and a
 * grid for a group of photos. The views hold no content of their own. They show the block they are
 * given and send changes to `bloc.edit`, which puts a new block with the same id into the draft.
 * Both scroll into view when they have just been inserted.
 */
import { type RefObject, useEffect, useRef } from 'react'
import { longest } from '@/agreed/limits'
import { openGallery } from '@/media/browser/openGallery'
import { ImagePickTile } from '@/media/picker/ImagePickTile'
import { recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { colors } from '@/ui/colors'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import styles from './ArticleBlockViews.module.css'
import { type ArticleEditorItem, ArticleInputType, type ArticlePublishBloc } from './ArticlePublishBloc'
import { RichEditorActions } from './RichEditorActions'

interface BlockViewProps {
  bloc: ArticlePublishBloc
  block: ArticleEditorItem
}

const line = { color: colors.text, align: 'center', height: 50 } as const

/**
 * There is no look for the image kind. The cast in `ArticleTextBlockView` hides this from the
 * compiler, so image blocks must go to the other view, as `viewOf` sees to.
 */
const looks = {
  [ArticleInputType.title]: { ...line, hint: '请填写主标题(必须)', size: 18, maximumLength: longest.articleTitle },
  [ArticleInputType.subtitle]: { ...line, hint: '请填写副标题', size: 16 },
  [ArticleInputType.content]: {
    kind: TextInputKind.multiline,
    hint: '添加内文',
    size: 15,
    color: colors.secondary,
    height: 150,
    lines: 17,
  },
}

/** Scrolls to a block that was just inserted. */
function useArrival({ bloc, block }: BlockViewProps, ref: RefObject<HTMLElement | null>) {
  // Edits of the block leave `isNew` as it is, so the effect does not run again and typing causes
  // no further scrolling.
  const isNew = bloc.newest === block.id
  useEffect(() => {
    if (isNew) ref.current?.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
  }, [isNew, ref])
}

/** The title, a subtitle or a paragraph. */
export function ArticleTextBlockView({ bloc, block }: BlockViewProps) {
  const ref = useRef<HTMLDivElement>(null)
  useArrival({ bloc, block }, ref)
  return (
    <div ref={ref} className={styles.block}>
      <div className={styles.field}>
        <AppTextField
          {...looks[block.kind as keyof typeof looks]}
          value={block.text ?? ''}
          onChange={(text) => bloc.edit(block, { text })}
          isPlain
          showDivider={false}
        />
      </div>
      {block.kind !== ArticleInputType.title && (
        <RichEditorActions bloc={bloc} block={block} anchor={ref} className={styles.menu} />
      )}
    </div>
  )
}

/** A group of photos. An empty group is hidden. */
export function ArticleImageBlockView({ bloc, block }: BlockViewProps) {
  const ref = useRef<HTMLDivElement>(null)
  useArrival({ bloc, block }, ref)
  const { photos = [] } = block
  // This return must stay below the hooks, because React needs the same hooks in each render.
  // Deleting the last photo only empties the group: the block remains in the draft and still
  // counts in the positions of blocks.
  if (photos.length === 0) return null
  // One photo fills the width and two take half each. Five photos make three columns in two rows,
  // each with a share of 1/3.
  const columns = Math.min(photos.length, 3)
  return (
    <div ref={ref} className={styles.block}>
      <div
        className={styles.grid}
        data-wide={photos.length <= 3 || undefined}
        // Half the screen, not half the window, which shrinks when the keyboard opens.
        style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`, maxHeight: window.screen.height / 2 }}
      >
        {recordsFromAssets(photos).map((image, place) => (
          <ImagePickTile
            key={photos[place]?.id}
            image={image}
            share={1 / columns}
            onTap={() => openGallery(photos, place)}
            onDelete={() => bloc.edit(block, { photos: photos.toSpliced(place, 1) })}
          />
        ))}
      </div>
      <RichEditorActions bloc={bloc} block={block} anchor={ref} className={styles.menu} />
    </div>
  )
}
