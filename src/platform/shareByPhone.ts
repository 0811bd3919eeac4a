/** `tooLate`: the tap was too long ago; the next one may share. `missing`: the phone does not share this. */
export type PhoneShareOutcome = 'sent' | 'cancelled' | 'failed' | 'tooLate' | 'missing'

/** Shares by the phone's own share sheet (Web Share), which lists the installed apps. */
export async function shareByPhone(data: ShareData): Promise<PhoneShareOutcome> {
  const { navigator } = globalThis
  if (!navigator.canShare?.(data)) return 'missing'
  if (navigator.userActivation?.isActive === false) return 'tooLate'
  try {
    await navigator.share(data)
    return 'sent'
  } catch (error) {
    const { name } = error as DOMException
    if (name === 'AbortError') return 'cancelled'
    // The tap was recent, so this error means that pages may not share here at all.
    return name === 'NotAllowedError' ? 'missing' : 'failed'
  }
}

export const photoShare = {
  /** Asks the user for the tap that sharing needs. False: the user declines. Filled by src/app/connectServices.ts. */
  askTap: async () => false,
}
