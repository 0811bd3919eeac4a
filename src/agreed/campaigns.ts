/** The campaigns, as links and requests name them: the direct sale, and the invitations of photographers and of friends. */
export const campaigns = { directSale: '3', photographers: '1', friends: '0' }
