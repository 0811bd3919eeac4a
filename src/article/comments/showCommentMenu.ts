/*
 * Builds the action sheet of one comment and finds the callback for the tapped option by its
 * index.
 */
import { AppGlobals } from '@/models/AppGlobals'
import type { CommentItem } from '@/models/entries/CommentItem'
import { copyToClipboard } from '@/platform/copyToClipboard'
import { colors } from '@/ui/colors'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'

interface CommentActions {
  onReply: () => void
  onDelete: () => void
}

/** The menu of a comment. Users can only delete their own. */
export function showCommentMenu({ comment, from_user }: CommentItem, { onReply, onDelete }: CommentActions) {
  // Without the first test, a comment without an author would count as the user's own when nobody
  // is signed in.
  const isOwn = from_user !== undefined && from_user === AppGlobals.currentUser?.username
  const askToDelete = () => ConfirmDialog.show('确定删除此评论', { cancelText: '取消', onConfirm: onDelete })
  const copy = () => comment && copyToClipboard(comment)
  // In the order of `options`. Deleting comes last, so leaving it out moves no other index.
  const actions = [onReply, copy, askToDelete]
  const options = [{ title: '回复' }, { title: '复制' }, ...(isOwn ? [{ title: '删除', titleColor: colors.red }] : [])]
  ActionSheet.showOptions(options, (index) => actions[index]?.())
}
