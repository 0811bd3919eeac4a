/** What feedback is about. The server counts them from 1. */
export const FeedbackKind: readonly string[] = ['BUG', '功能建议', '业务申诉', '其他']
