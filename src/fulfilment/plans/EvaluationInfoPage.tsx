/*
 * Loads both evaluations of an order and shows them one below the other. The server's answer
 * becomes a list of at most two entries, which a list bloc holds and the page draws as rating
 * panels. News about orders makes the bloc load again.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { wholeList } from '@/core/bloc/wholeList'
import { useOrderNews } from '@/core/orderNews'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from '@/orders/OrderApi'
import type { OrderEvaluation } from '@/orders/orderReplies'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { EvaluationRatingPanel } from './EvaluationRatingPanel'

interface EvaluationInfoPageProps {
  order: OrderDetail
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/evaluationInfoPage': EvaluationInfoPageProps
  }
}

interface Entry {
  evaluation: OrderEvaluation
  /** Written by the photographer. */
  isReply: boolean
}

/**
 * Puts the photographer's evaluation last and leaves out a side that is absent, so the list has 0,
 * 1 or 2 entries. An answer of undefined is passed on as it is, and so stays distinct from an
 * empty list.
 */
async function fetchEntries(order_id: string): Promise<Entry[] | undefined> {
  const info = await OrderApi.fetchEvaluationInfo(order_id)
  return (
    info && [
      ...(info.story_info ? [{ evaluation: info.story_info, isReply: false }] : []),
      ...(info.camerist_evaluation_info ? [{ evaluation: info.camerist_evaluation_info, isReply: true }] : []),
    ]
  )
}

/** The evaluations of both sides of an order, as far as the user may see them. */
export function EvaluationInfoPage({ order: { order_id = '' } }: EvaluationInfoPageProps) {
  // At most one entry comes from each side, so the flag `isReply` is enough to tell them apart.
  const bloc = useOwned(
    () =>
      new PagedListBloc(
        wholeList(() => fetchEntries(order_id)),
        '',
        { idOf: ({ isReply }: Entry) => isReply },
      ),
  )
  useOrderNews(() => bloc.load())
  // The panel's `isReply` goes by position, not by the entry's flag: if only the photographer's
  // evaluation is there, it has place 0 and is drawn in full.
  return (
    <RefreshListPage
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title="评价详情" />}
      pullUpEnabled={false}
      emptyText=""
      buildItem={({ evaluation }: Entry, place) => (
        <EvaluationRatingPanel
          evaluation={evaluation}
          isReply={place > 0}
          onPhotoTap={(index) => openPicturePreview(evaluation.imgs ?? [], index)}
        />
      )}
    />
  )
}
