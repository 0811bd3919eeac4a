/** Pages that came over http get no camera, microphone, notifications or private files from the browser. */
const needsHttps = '当前地址不支持此功能，请通过https地址打开'

/** The message for a missing function of the browser. If http is the reason, it says so: no setting of the phone would help. */
export const whyMissing = (otherwise: string) => (globalThis.isSecureContext === false ? needsHttps : otherwise)
