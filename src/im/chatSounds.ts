/** `src/media` plays the sounds, but it imports this folder, not the other way round: `src/app/connectServices.ts` fills them in. */
export const chatSounds = {
  /** In the open chat. */
  playChatSound: () => {},
  /** For news outside the open chat. */
  playNotifySound: () => {},
}
