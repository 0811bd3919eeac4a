/** How busy a day was. */
export interface VisitDay {
  /** `2026-05-02` */
  day: string
  /** Requests for entries and lists. */
  views: number
  /** Starts of the app. */
  opens: number
}

/** A user who used the app on a day. */
export interface Visit {
  day: string
  username: string
}

export const visitTables = {
  visitDays: (day: VisitDay) => day.day,
  visits: ({ day, username }: Visit) => `${day} ${username}`,
}
