/** What the editor calls those parts of a series that two phones may empty together, each of them leaving something. */
export const partTitles = {
  desc: '风格特点',
  stylistic: '造型特点',
  view: '取景地介绍',
  intro: '自我介绍',
  cover: '设置封面',
  packages: '套餐设置',
} as const

export const incompleteSeries = (title: string) => `您的摄影服务「${title}」不完整,请修改后再发布`
