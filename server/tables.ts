/*
 * What the server keeps, table by table. Counts, ratings and rankings are not kept: they are worked out on reading, from
 * the relations. An area adds its records here.
 */

import type { Frame } from './chat/frame.ts'

export interface Account {
  username: string
  nickname: string
  /** Address of the face. */
  photo: string
  location: string
  mobile: string
  /** `salt:hash`; empty while there is none. */
  password: string
  isPhotographer: boolean
  isStaff: boolean
  isBanned: boolean
  certifiedAt?: number
  createdAt: number
  realName: string
  email: string
  /** `1993-05-20` */
  birth: string
  /** 0 not told, 1 male, 2 female */
  gender: string
  /** Nickname of the bound WeChat account; empty without one. */
  wechat: string
  wechatOpenid?: string
  /** What he invites with; missing until he first asks for them. */
  customerCode?: string
  photographerCode?: string
  /** The code that he came with. */
  invitedWith?: string
  onlyFansComment: boolean
  onlyFollowedMention: boolean
  hiddenFromAddressBook: boolean
}

export interface Session {
  /** SHA-256 of the token: the token itself is the visitor's alone. */
  tokenHash: string
  username: string
  lastSeen: number
}

export interface Follow {
  follower: string
  target: string
  at: number
}

/** A picture as every list of pictures holds it. */
export interface Picture {
  url: string
  width: number
  height: number
  /** Name of the file that was uploaded. */
  name: string
  hash: string
  /** Bytes; 0 for a demo picture, which is made when somebody first looks at it. */
  size: number
  uploadedAt: number
  /** Address of the full-size file, byte for byte as it was chosen. */
  original?: string
}

interface EntryBase {
  /** A letter for the kind and a number, unique over all kinds: an id alone names its entry. */
  id: string
  author: string
  publishedAt: number
  isDeleted: boolean
}

interface Told extends EntryBase {
  tags: string[]
  /** User names. */
  mentions: string[]
  placeName: string
  /** `120.148732,30.242489`: longitude first; `0,0` without a place. */
  placeAt: string
  pictures: Picture[]
}

export interface Work extends Told {
  kind: 'work'
  title: string
  text: string
  /** When the pictures were taken. */
  madeAt: number
  seriesId?: string
  /** Set for a guest piece: pictures of this order. */
  orderId?: string
}

export interface Post extends Told {
  kind: 'post'
  text: string
  madeAt: number
}

export interface Article extends Told {
  kind: 'article'
  title: string
  /** JSON text with a list of blocks, kept as it was published. */
  body: string
}

export interface Stars {
  overall: number
  photographer: number
  dresser: number
  retouching: number
}

/** What a customer tells about an order. */
export interface Story extends Told {
  kind: 'story'
  title: string
  text: string
  orderId: string
  seriesId: string
  /** Missing in a story told without an evaluation. */
  stars?: Stars
}

/** A place in the national division; levels that were not chosen are missing. */
export interface Region {
  provinceName: string
  provinceId: string
  cityName?: string
  cityId?: string
  areaName?: string
  areaId?: string
}

export interface Package {
  /** Position from 1. */
  num: number
  package_title: string
  basic_price: string
  /** Either hours or days are filled. */
  shoot_hour: string
  shoot_day: string
  negative_numbers: string
  refinement_numbers: string
  suit_numbers: string
  extra_refinement_per_price: string
  people_numbers: string
  video_long: string
}

/**
 * What a photographer fills in about a series. It has the names and kinds of the editor's form, since the form comes back
 * to the editor as it was sent, and an order keeps a copy of it.
 */
export interface SeriesForm {
  title: string
  category: string
  style: string[]
  limit: Region
  scene: string
  service: string
  members: string[]
  others: string[]
  server_limit: string[]
  packages: Package[]
  desc: string
  stylistic: string
  viewfinder: string
  introduce: string
  cover: string
  /** How to get to the meeting place. */
  text: string
  early: string
  place_lal: string
  place_name: string
  place_address: string
  place_img: string
  make_tm: string
  bookable: string
  time: string
  flash: string
  schedule_range: string
  work_hours: string
  /** 0 Sunday to 6 Saturday */
  workdays: number[]
  can_not_reserve_days: string[]
  /** Day to percentage of the price. */
  price_float_days: Record<string, string>
}

export type SeriesSection = 'desc' | 'stylistic' | 'view' | 'intro' | 'cover'

export interface Series extends EntryBase {
  kind: 'series'
  isOnSale: boolean
  form: SeriesForm
  sections: Record<SeriesSection, Picture[]>
}

/** Everything that can be liked, commented, shared and shown in a feed. */
export type Entry = Work | Post | Article | Story | Series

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

export interface Like {
  username: string
  /** Id of an entry or a comment. */
  target: string
  at: number
}

/** An entry that a user does not want to see in his feeds. */
export interface Dislike {
  username: string
  entryId: string
}

export interface Comment {
  /** Floors and replies count up together. */
  id: number
  entryId: string
  /** The floor that a reply stands in. */
  floorId?: number
  from: string
  to: string
  text: string
  at: number
}

/** One opening of a share page, counted once for a visitor and day. */
export interface Share {
  entryId: string
  visitor: string
  /** `2026-05-02` */
  day: string
}

export interface Order {
  /** `yyyyMMddHHmmss` and a running number. */
  id: string
  customer: string
  photographer: string
  seriesId: string
  /** `num` of the package. */
  packageNum: number
  status: string
  createdAt: number
  paidAt?: number
  beginsAt: number
  /** Fen. */
  total: number
}

/** What a photographer has delivered for an order. A picture is named by its address. */
export interface Album {
  orderId: string
  unedited: Picture[]
  /** Addresses of the unedited ones that he recommends. */
  recommended: string[]
  refined: Picture[]
  clips: Picture[]
}

/** Pictures that have come before what they belong to: a work, a new series, an application. */
export interface Draft {
  /** That of the entry to come; an application has its user's name. */
  id: string
  kind: 'work' | 'series' | 'application'
  owner: string
  changedAt: number
  pictures: (Picture & { section?: SeriesSection })[]
  /** The upload that they came with. */
  task?: string
}

/** A picture that a text will name by its address. */
export interface LooseUpload extends Picture {
  owner: string
  isNamed: boolean
}

/** Somebody wants to be a photographer. */
export interface Application {
  username: string
  /** 1 under review, 2 approved, 3 refused */
  status: string
  sentAt: number
  realName: string
  address: string
  email: string
  birth: string
  gender: string
  homepage: string
  /** Front and back of the identity card, then works. */
  pictures: Picture[]
  /** Why it was refused. */
  failText: string
  /** The upload that it came with. */
  task: string
}

/** The photographer of a day. */
export interface BestOfDay {
  /** `2026-05-02` */
  day: string
  username: string
}

/** What a user's phones get over the chat's socket, and what they have written themselves. */
export interface StoredFrame {
  /** Whose phones get it. */
  owner: string
  frame: Frame & { send_tm: string }
  /** Microseconds since 1970. No two frames share a time. */
  at: number
  /** The address of a picture or recording, whose bytes travel as `data`. */
  media?: string
  /** Sessions whose phone has it. */
  receivedBy: string[]
}

/** Something done for a phone, which may ask again: the answer can get lost. Kept for good, like the messages on phones. */
export interface Deed {
  /** User, command and message id. */
  id: string
  /** Missing when the answer is a frame of the user's own. */
  answer?: Frame
}

/** What two people have to do with each other, follows and orders aside. */
export interface Tie {
  /** Both user names, the lower one first. */
  pair: [string, string]
  areFriends: boolean
  /** They wrote to each other, or were friends once. */
  haveMet: boolean
  /** Who asked to be friends, and waits. */
  askedBy?: string
  /** The id under which the other one got that request. */
  requestId?: string
}

export interface Group {
  id: string
  name: string
  /** User names, the owner first. */
  members: string[]
  /** Role to user name: `role1` is the photographer. */
  roles: Record<string, string>
  orderId?: string
  /** `send_tm` of the last message. */
  lastSentAt?: string
}

export interface PushNotification {
  title: string
  content: string
  /** What it is about: the app opens that when it is tapped. */
  extras: Record<string, string>
}

/** A phone or browser, as the push service knows it. */
export interface PushDevice {
  registerId: string
  tags: string[]
  username?: string
  /** The one that the device is signed in with. */
  session?: string
  waiting: { at: number; notification: PushNotification }[]
}

/** The last number given to a kind of record. */
export interface Counter {
  name: string
  last: number
}

export interface Tables {
  accounts: Account
  sessions: Session
  follows: Follow
  entries: Entry
  circles: Circle
  memberships: Membership
  likes: Like
  dislikes: Dislike
  comments: Comment
  shares: Share
  orders: Order
  albums: Album
  drafts: Draft
  looseUploads: LooseUpload
  applications: Application
  bestOfDays: BestOfDay
  frames: StoredFrame
  deeds: Deed
  ties: Tie
  groups: Group
  pushDevices: PushDevice
  counters: Counter
}

export type TableName = keyof Tables

/** What tells the records of a table apart. */
export const tableKeys: { [Name in TableName]: (record: Tables[Name]) => string } = {
  accounts: (account) => account.username,
  sessions: (session) => session.tokenHash,
  follows: (follow) => `${follow.follower} ${follow.target}`,
  entries: (entry) => entry.id,
  circles: (circle) => circle.id,
  memberships: (membership) => `${membership.username} ${membership.circleId}`,
  likes: (like) => `${like.username} ${like.target}`,
  dislikes: (dislike) => `${dislike.username} ${dislike.entryId}`,
  comments: (comment) => String(comment.id),
  shares: (share) => `${share.entryId} ${share.visitor} ${share.day}`,
  orders: (order) => order.id,
  albums: (album) => album.orderId,
  drafts: (draft) => draft.id,
  looseUploads: (upload) => upload.url,
  applications: (application) => application.username,
  bestOfDays: (best) => best.day,
  frames: ({ owner, frame }) => `${owner} ${frame.msgid}`,
  deeds: (deed) => deed.id,
  ties: (tie) => tie.pair.join(' '),
  groups: (group) => group.id,
  pushDevices: (device) => device.registerId,
  counters: (counter) => counter.name,
}
