import { PagedListBloc, type PagedListOptions } from '@/core/bloc/PagedListBloc'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { listOf, numberText, printed, record, recordOf, required, text } from '@/models/decodeRecord'
import { WorksItem } from '@/models/entries/WorksItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { fetchOr } from '@/net/fetchRecord'
import { PagedApi } from '@/net/PagedApi'
import { CashPickupRecord } from '@/pay/AccountBalanceInfo'
import { FeedbackKind } from '@/user/settings/FeedbackKind'
import { readPicture } from '@/works/SeriesPageBloc'

const genders: Record<string, string> = { '0': '保密', '1': '男', '2': '女' }

/** The pending application of a user who wants to become a photographer. */
export class AdminUserInfo extends recordOf({
  username: text,
  nickname: text,
  real_name: text,
  gender: (value) => (typeof value === 'string' ? value : undefined),
  birth: text,
  phone: text,
  address: text,
  homepage: text,
  register_begin_tm: text,
  imgs: required(listOf(text)),
  idcards: listOf(text),
}) {
  get genderText() {
    return genders[this.gender ?? ''] ?? ''
  }

  /** If there are more than six pictures, the first two show the ID card. */
  private get hasCardsInFront() {
    return (this.imgs?.length ?? 0) > 6
  }

  get cards(): string[] {
    return (this.hasCardsInFront ? this.imgs?.slice(0, 2) : this.idcards) ?? []
  }

  get works(): string[] {
    return (this.hasCardsInFront ? this.imgs?.slice(2) : this.imgs) ?? []
  }
}

/** A user's feedback about the app. */
export class AdminFeedback extends recordOf({
  feedback_id: printed,
  appeal_username: printed,
  appeal_choose: numberText,
  appeal_text: printed,
  appeal_mobile: printed,
  appeal_tm: printed,
  imgs: listOf(readPicture),
}) {
  get kind(): string {
    return FeedbackKind[(this.appeal_choose ?? 0) - 1] ?? '其他'
  }
}

/** The figures of one day, and the current totals, with the server's keys. */
export type DailyFigures = Record<string, unknown>

/** A user on the page where staff manage users. */
export interface ManagedUser {
  user: UserProfile
  isStaff: boolean
}

/** Data that only staff may read. The server checks that with each request. */
export class AdminApi extends PagedApi {
  protected readonly lists = {
    '/usr/official_register_camerist/': { read: record(AdminUserInfo), comesWhole: true },
    '/usr/official_allow_bill/': { read: record(CashPickupRecord), comesWhole: true },
    '/main/feedback/': { read: record(AdminFeedback), comesWhole: true },
    '/web/server_jpush_works/': { read: record(WorksItem), query: (day: unknown) => ({ day }) },
  }

  /** A list that shows the server's reason if it fails to load: the user may no longer be staff. */
  static list<Entry>(path: string, options: PagedListOptions<Entry>) {
    const api = new AdminApi()
    return new PagedListBloc<Entry>(api, path, { ...options, failure: () => api.refusal })
  }

  static record<Data extends object, Key>(fetch: (api: AdminApi, key: Key) => Promise<Data | null | undefined>) {
    const api = new AdminApi()
    return new RecordBloc(
      (key: Key) => fetch(api, key),
      () => api.refusal,
    )
  }

  /** Null: there is no user with this id. */
  async fetchUserWithStaffFlag(username: string): Promise<ManagedUser | null | undefined> {
    const user = await fetchOr(null, '/usr/center/', record(UserProfile), { username })
    if (!user) return user
    const staff = await ApiClient.get('/main/add_official_staff/', { username })
    this.noteRefusal(staff)
    return staff.ok ? { user: Object.assign(user, { username }), isStaff: staff.data === true } : undefined
  }

  /** Null: the server has no figures of this day. */
  async fetchServerCount(day: string): Promise<DailyFigures | null | undefined> {
    const response = await ApiClient.get('/web/server_count/', { day })
    this.noteRefusal(response)
    const { ok, data } = response
    if (!ok) return undefined
    return Object.keys(Object(data)).length > 0 ? (data as DailyFigures) : null
  }
}
