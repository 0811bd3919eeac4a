/** Of an address by http: browsers keep camera, microphone, notifications and files from its pages. */
const needsHttps = '当前地址不支持此功能，请通过https地址打开'

/** What to tell where a function is missing. Where the address lacks it, no setting of the phone would help. */
export const whyMissing = (otherwise: string) => (globalThis.isSecureContext === false ? needsHttps : otherwise)
