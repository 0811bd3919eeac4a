/** The campaigns, as links and requests name them: the direct sale, and the invitations of photographers and of friends. */
export const campaigns = { directSale: '3', photographers: '1', friends: '0' }

/** What an invitation says: in the message with its link, and on the page behind it. */
export const invitationTexts = {
  photographers: { title: '我在Quovix接单，你来了吗？', offer: '永久免年费' },
  friends: { title: '我在Quovix预约网红摄影师', offer: '返现3%' },
}

export const codeText = (offer: string, code: string) => `凭邀请码注册${offer}：${code}`
