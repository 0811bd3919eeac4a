/** The sounds of the chats. `src/media` plays them, and knows this folder: `src/app/connectServices.ts` hands them in. */
export const chatSounds = {
  /** In the open chat. */
  playChatSound: () => {},
  /** For news from elsewhere. */
  playNotifySound: () => {},
}
