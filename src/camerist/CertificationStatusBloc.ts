import { ApplicationStatus } from '@/agreed/ApplicationStatus'
import { rowOf } from '@/agreed/codes'
import { attempt } from '@/core/attempt'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { dropApplication } from '@/media/upload/dropApplication'
import { printed, recordOf, text } from '@/models/decodeRecord'
import { ApiClient } from '@/net/ApiClient'

/** Why the certification page is opened, and what it returns when it closes. */
export enum AuthCameristType {
  FirstEnter,
  PublishSeries,
  AgainAuth,
  ShowProgress,
  ChangeUser,
}

/** The state of a user's application to become a photographer. */
class CertificationStatus extends recordOf({
  status: printed,
  birth: text,
  gender: text,
  register_begin_tm: text,
  /** Why the application was refused. */
  fail_text: text,
}) {}

type CertificationStep = 'form' | 'progress' | 'approved' | 'refused' | 'nothing'

const steps = { none: 'form', waiting: 'progress', approved: 'approved', refused: 'refused' } as const

/** What the page shows for a type, whatever the status. Without a row here, the status decides. */
const wanted: { [Type in AuthCameristType]?: CertificationStep } = {
  [AuthCameristType.AgainAuth]: 'form',
  [AuthCameristType.ShowProgress]: 'progress',
  [AuthCameristType.PublishSeries]: 'nothing',
  [AuthCameristType.ChangeUser]: 'nothing',
}

export interface CertificationData {
  step: CertificationStep
  status: CertificationStatus
}

/** Loads the user's application, and decides what to show. An unknown status counts as a failed load. */
export class CertificationStatusBloc extends RecordBloc<CertificationData, object> {
  constructor(typeIn: AuthCameristType) {
    super(async (query) => {
      const response = await ApiClient.get('/usr/auth_camerist_status/', query)
      if (!response.ok) return undefined
      const status = CertificationStatus.fromJson(response.data)
      const own = rowOf(ApplicationStatus, steps, status.status)
      if (own === 'progress' || own === 'approved') attempt('dropApplication', dropApplication)
      const step = wanted[typeIn] ?? own
      return step && { step, status }
    })
  }
}
