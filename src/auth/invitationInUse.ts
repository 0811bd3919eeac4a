import { pageMemory } from './pageMemory'

/** The code of whoever has invited the user: nobody should have to copy it from a poster. */
export const invitationInUse = {
  ...pageMemory('invitation'),

  /** From the link that launched the app. It leaves the address bar when the main page opens, before a guest logs in. */
  readLink() {
    const code = new URLSearchParams(window.location.search).get('i')
    if (code) invitationInUse.keep(code.slice(0, 20))
  },
}
