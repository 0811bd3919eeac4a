import { RecordBloc } from '@/core/bloc/RecordBloc'
import { integer, orText, recordOf, text } from '@/models/decodeRecord'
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
  /** 0 has not applied, 1 under review, 2 approved, 3 refused. */
  status: orText(integer),
  birth: text,
  gender: text,
  register_begin_tm: text,
  /** Why he was refused. */
  fail_text: text,
}) {}

type CertificationStep = 'form' | 'progress' | 'approved' | 'refused'

const steps: readonly CertificationStep[] = ['form', 'progress', 'approved', 'refused']

/** What is shown, whatever the status; without a row it decides. */
const wanted: { [Type in AuthCameristType]?: CertificationStep } = {
  [AuthCameristType.AgainAuth]: 'form',
  [AuthCameristType.ShowProgress]: 'progress',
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
      const step = wanted[typeIn] ?? steps[status.status ?? -1]
      return step && { step, status }
    })
  }
}
