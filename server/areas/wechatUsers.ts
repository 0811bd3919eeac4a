/** Accounts to choose from in the stand-in of the WeChat login. The first is bound to a demo account, the others are new. */
export const wechatUsers = [
  { openid: 'oQ1vXs8fLk2pRt6uYw9zBn3cDe5g', nickname: '小鱼儿', sex: 2, city: '杭州', province: '浙江' },
  { openid: 'oQ1vXs4aMj7hTq0oXe1kPl8wSd2r', nickname: '山野来信', sex: 1, city: '成都', province: '四川' },
  { openid: 'oQ1vXs6bGy3nVi5mZc9tHf7uKa1x', nickname: '一颗薄荷糖', sex: 2, city: '厦门', province: '福建' },
].map((user, index) => ({ ...user, account: String(index + 1), photo: `files/seed/wechat-${index + 1}.jpg` }))

export type WechatUser = (typeof wechatUsers)[number]
