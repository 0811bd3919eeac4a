import { ApplicationStatus } from '@/agreed/ApplicationStatus'
import { rowOf } from '@/agreed/codes'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { printed, recordOf, text } from '@/models/decodeRecord'
import { ApiClient } from '@/net/ApiClient'

/** What the page of the certification is opened for, and what it tells when it closes. */
export enum AuthCameristType {
  FirstEnter,
  PublishSeries,
  AgainAuth,
  ShowProgress,
  ChangeUser,
}

/** How far somebody is on his way to become a photographer. */
class CertificationStatus extends recordOf({
  status: printed,
  birth: text,
  gender: text,
  register_begin_tm: text,
  /** Why he was refused. */
  fail_text: text,
}) {}

type CertificationStep = 'form' | 'progress' | 'approved' | 'refused' | 'nothing'

const steps = { none: 'form', waiting: 'progress', approved: 'approved', refused: 'refused' } as const

/** What is shown, whatever the status; without a row it decides. */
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

/** Reads the user's certification, and what there is to see for him. A status that nobody knows is a failed load. */
export class CertificationStatusBloc extends RecordBloc<CertificationData, object> {
  constructor(typeIn: AuthCameristType) {
    super(async (query) => {
      const response = await ApiClient.get('/usr/auth_camerist_status/', query)
      if (!response.ok) return undefined
      const status = CertificationStatus.fromJson(response.data)
      const step = wanted[typeIn] ?? rowOf(ApplicationStatus, steps, status.status)
      return step && { step, status }
    })
  }
}
