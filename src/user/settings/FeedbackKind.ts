/** The kinds of feedback. The server gets their numbers, from 1: never change the order. */
export const FeedbackKind: readonly string[] = ['BUG', '功能建议', '业务申诉', '其他']
