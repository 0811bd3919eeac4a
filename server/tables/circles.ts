export interface Circle {
  id: string
  /** The tag whose entries it holds. */
  name: string
  description: string
  foundedAt: number
}

export interface Membership {
  username: string
  circleId: string
  at: number
}

export const circleTables = {
  circles: (circle: Circle) => circle.id,
  memberships: (membership: Membership) => `${membership.username} ${membership.circleId}`,
}
