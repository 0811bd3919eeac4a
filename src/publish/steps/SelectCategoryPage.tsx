/*
 * Offers the answers to one question from the settings and returns the choice through
 * navigator.pop. Questions of kind 'tag' appear as chips that collect codes in local state until
 * they are confirmed; others appear as rows that close the page at the first tap. The caller's
 * list is only a starting point and is not altered.
 */
import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './SelectCategoryPage.module.css'

interface SelectCategoryPageProps {
  /** The key of the question in the settings. */
  type: string
  /** The codes chosen so far. */
  select: readonly string[]
  /** The category whose styles are offered. */
  category?: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/selectSeriesPage': SelectCategoryPageProps
  }
}

/** The answers to one question about a series. Closes with the code that was tapped, or with a list where several may be chosen. */
export function SelectCategoryPage({ type, select, category = '' }: SelectCategoryPageProps) {
  // Duplicates are dropped, since a repeated code would count twice towards the maximum. The list
  // is read at the first render only; later changes of `select` have no effect.
  const [selected, setSelected] = useState(() => [...new Set(select)])
  const { name = '', type: kind, max = 1, data } = SeriesSettingsCache.settings[type] ?? {}
  const answers = typeof data === 'object' ? data : {}
  // Styles are listed by category. A category without an entry gives no codes and so an empty
  // page.
  const ofCategory = SeriesSettingsCache.settings.category?.choose?.[category] ?? []
  const codes = type === 'style' ? ofCategory : Object.keys(answers)

  // With a maximum of 2 and two codes chosen, a third tap is ignored until one of them is removed.
  const toggle = (code: string) => {
    if (selected.includes(code)) setSelected(selected.filter((other) => other !== code))
    else if (selected.length < max) setSelected([...selected, code])
  }
  // Hands back the whole list, even an empty one. It is shown only if more than one answer is
  // allowed.
  const confirm = (
    <button type="button" data-small className={styles.confirm} onClick={() => navigator.pop(selected)}>
      确定
    </button>
  )
  return (
    <PageScaffold bar={<CommonAppBar title={name} actions={max > 1 && confirm} />} scrolls>
      {kind === 'tag' ? (
        <div className={styles.chips}>
          {codes.map((code) => (
            <StyledButton
              key={code}
              selected={selected.includes(code)}
              width={74}
              height={28}
              size={12}
              onTap={() => toggle(code)}
            >
              {answers[code] ?? ''}
            </StyledButton>
          ))}
        </div>
      ) : (
        codes.map((code) => (
          <DebouncedTapArea
            key={code}
            className={styles.row}
            aria-pressed={selected.includes(code)}
            onTap={() => navigator.pop(code)}
          >
            {answers[code]}
          </DebouncedTapArea>
        ))
      )}
    </PageScaffold>
  )
}
