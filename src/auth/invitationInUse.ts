import { pageMemory } from './pageMemory'

/** The invitation code from the link that has opened the app, so that the user need not type it. */
export const invitationInUse = {
  ...pageMemory('invitation'),

  /** Call it at the start: the code disappears from the address bar when the main page opens, before a guest logs in. */
  readLink() {
    const code = new URLSearchParams(window.location.search).get('i')
    if (code) invitationInUse.keep(code.slice(0, 20))
  },
}
