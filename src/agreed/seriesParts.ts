import { mostInSection } from './limits.ts'

/** The sections of a series that have pictures. */
export type SeriesSection = keyof typeof mostInSection
export const sectionNames = Object.keys(mostInSection) as SeriesSection[]

/** What the parts of a series are called, in the editor and on its page. */
export const partTitles = {
  desc: '风格特点',
  stylistic: '造型特点',
  view: '取景地介绍',
  intro: '自我介绍',
  cover: '设置封面',
  packages: '套餐设置',
} as const

/** The server checks it, too: two phones that edit at the same time may empty a part together, though each leaves something in it. */
export const incompleteSeries = (title: string) => `您的摄影服务「${title}」不完整,请修改后再发布`
