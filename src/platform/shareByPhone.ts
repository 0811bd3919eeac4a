/** `tooLate`: the tap was too long ago; the next one may share. `missing`: the phone does not share this. */
export type PhoneShareOutcome = 'sent' | 'cancelled' | 'failed' | 'tooLate' | 'missing'

/** Hands something to the phone's own share, which knows the apps that are on it. */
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
    // After a fresh tap it says that pages may not share here at all.
    return name === 'NotAllowedError' ? 'missing' : 'failed'
  }
}

export const photoShare = {
  /** Asks for the tap that a share needs. False: he does not want them there. Filled by src/app/connectServices.ts. */
  askTap: async () => false,
}
