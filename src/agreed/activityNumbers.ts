/** The activities, as links and requests name them: the direct sale, and the invitations of photographers and of friends. */
export const activityNumbers = { directSale: '3', photographers: '1', friends: '0' }
