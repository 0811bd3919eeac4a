/** Changes whenever the options do: the client then fetches them again. */
export const settingsStatus = '1'

/**
 * The options of all series. The client relies on the order of the groups, on codes that are unique over all of them, and
 * on `min` standing only in the groups of the editor's first step. The last three digits in `bookable` are days of notice.
 */
export const seriesSettings = {
  category: {
    name: '摄影类目',
    type: 'str',
    min: 1,
    max: 1,
    data: {
      '1001': '个人写真',
      '1002': '情侣写真',
      '1003': '亲子家庭',
      '1004': '婚纱婚礼',
      '1005': '旅行跟拍',
      '1006': '毕业季',
      '1007': '商业形象',
      '1008': '宠物',
    },
    /** The styles that suit a category. */
    choose: {
      '1001': ['2001', '2002', '2003', '2004', '2005'],
      '1002': ['2001', '2002', '2004', '2006'],
      '1003': ['2001', '2006', '2007'],
      '1004': ['2002', '2004', '2005', '2008'],
      '1005': ['2001', '2004', '2006', '2009'],
      '1006': ['2001', '2006', '2010'],
      '1007': ['2005', '2011'],
      '1008': ['2001', '2006', '2007'],
    },
  },
  style: {
    name: '拍摄风格',
    type: 'tag',
    min: 1,
    max: 3,
    data: {
      '2001': '日系',
      '2002': '韩系',
      '2003': '古风',
      '2004': '胶片',
      '2005': '时尚',
      '2006': '自然抓拍',
      '2007': '温馨居家',
      '2008': '中式',
      '2009': '纪实',
      '2010': '青春校园',
      '2011': '简约商务',
    },
  },
  scene: {
    name: '拍摄场景',
    type: 'str',
    min: 1,
    max: 1,
    data: { '3001': '室内影棚', '3002': '户外自然', '3003': '城市街拍', '3004': '室内外均可' },
  },
  service: {
    name: '服务形式',
    type: 'str',
    min: 1,
    max: 1,
    data: { '4001': '上门拍摄', '4002': '到店拍摄', '4003': '约定地点' },
  },
  members: {
    name: '服务成员',
    type: 'tag',
    min: 0,
    max: 4,
    data: { '5001': '化妆师', '5002': '服装师', '5003': '摄影助理', '5004': '后期师' },
  },
  others: {
    name: '附加服务',
    type: 'tag',
    min: 0,
    max: 6,
    data: {
      '6001': '提供服装',
      '6002': '提供道具',
      '6003': '含场地费',
      '6004': '底片全送',
      '6005': '精装相册',
      '6006': '视频花絮',
    },
  },
  limit: { name: '服务地区', type: 'region', min: 1, data: '' },
  server_limit: {
    name: '服务人群',
    type: 'tag',
    data: {
      '8001': '可接待孕妇',
      '8002': '可接待12岁以下儿童',
      '8003': '可接待60岁以上长辈',
      '8004': '可携带宠物',
      '8005': '可接待外籍客人',
      '8006': '可无障碍出行',
    },
  },
  bookable: {
    name: '提前可预订',
    type: 'str',
    data: {
      '9000': '当天可订',
      '9001': '提前1天',
      '9002': '提前2天',
      '9003': '提前3天',
      '9007': '提前7天',
      '9014': '提前14天',
    },
  },
  time: { name: '预订时段', type: 'str', data: { '10000': '不限' } },
  contact: {
    name: '联系我们',
    data: {
      telephone: '400-000-0000',
      email: 'service@quovix.example',
      wechat: 'quovix_service',
      public_nu: 'Quovix摄影',
    },
  },
}

const optionNames = new Map(
  Object.values(seriesSettings).flatMap(({ data }) => (typeof data === 'string' ? [] : Object.entries(data))),
)

export const optionName = (code: string) => optionNames.get(code)
