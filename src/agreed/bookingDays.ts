/** How many days before a shoot it has to be booked: the last three digits of the option. */
export const noticeDays = ({ bookable = '' }: { bookable?: string }) => Number(bookable.slice(-3)) || 0

interface Length {
  /** A package has one of the two. Days count where it has both. */
  shoot_day?: string
  shoot_hour?: string
}

/** How long a shoot takes, in days. */
export const shootDays = ({ shoot_day, shoot_hour }: Length) => Number(shoot_day) || Number(shoot_hour) / 24
