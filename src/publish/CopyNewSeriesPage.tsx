/*
 * Stands between choosing a series to copy and editing the copy. The button asks the server for a
 * new id, then opens the editor with both ids: the old one names the series to copy from, the new
 * one the copy. Nothing is requested until the button is tapped.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { SeriesType } from '@/models/SeriesType'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './CopyNewSeriesPage.module.css'

interface CopyNewSeriesPageProps {
  /** The series to copy, and its photographer. */
  spu_id?: string
  /**
   * Required, unlike `spu_id`, and passed on to the editor unchanged.
   */
  username: string
}

/**
 * Makes `navigator.push` check the arguments of this route.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/copyNewSeriesPage': CopyNewSeriesPageProps
  }
}

/** Tells the photographer to check the copy before it is published. 继续 gets an id for it, and opens its editor. */
export function CopyNewSeriesPage({ spu_id, username }: CopyNewSeriesPageProps) {
  const goOn = () =>
    openOnAnswer(
      'copy of a series',
      () => ApiClient.get('/works/up_copy_series/'),
      (response) => {
        // Renamed because `spu_id` already means the original series here; the editor needs the
        // two apart.
        const { spu_id: new_copy_spu_id } = response
        // Without an id there is nothing to edit: the user sees the server's reason, or 操作失败 if it
        // gives none, and stays on this page to try again.
        if (!new_copy_spu_id) return showToast(response.reasonOr('操作失败'))
        navigator.push(RouteTable.editSeriesPage, { series_type: SeriesType.Copy, spu_id, username, new_copy_spu_id })
      },
    )
  return (
    <PageScaffold bar={<CommonAppBar title="复制成功" />} className={styles.page} scrolls>
      <h2>已复制摄影服务内容</h2>
      <p>您需要核对新的摄影服务内容，并完成一些额外步骤，才能发布摄影服务。</p>
      <StyledButton width={104} height={40} size={14} onTap={goOn}>
        继续
      </StyledButton>
    </PageScaffold>
  )
}
