/** The state of a user's application to become a photographer. */
export const ApplicationStatus = { none: '0', waiting: '1', approved: '2', refused: '3' } as const
