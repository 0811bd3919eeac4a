import { PreferencesStore } from '@/storage/PreferencesStore'

/** This client's version, told to the server with each request. */
export const clientVersion = '3.0.9'
export const clientBuild = '1'

export const ServerConfig = {
  /**
   * The server's address, without a closing slash: the page's own origin, unless another one is set by hand. No page sets it, and a
   * browser calls another one only where `server/contentPolicy.ts` and that server allow it.
   */
  get baseUrl(): string {
    return PreferencesStore.getString('HANDLEINPUTIP', globalThis.location?.origin ?? '')
  },
  /** The public domain of the service. It stays the same when the app runs on a local server. */
  get webDomain(): string {
    return import.meta.env.VITE_WEB_DOMAIN ?? 'quovix.example'
  },
}

/** Where pictures come from. A server that is set by hand sends them from its standard port. */
function pictureHost(): string {
  const override = PreferencesStore.getString('HANDLEINPUTIP')
  const colon = override.lastIndexOf(':')
  return colon > 'https'.length ? override.slice(0, colon) : override || ServerConfig.baseUrl
}

/**
 * Whether a path is that of a file: it has an extension, which no other route has, and is no complete address. CSRF: other users write
 * the addresses of pictures, and the reader's cookies go along. An address of another route would act in the reader's name.
 */
export const isFilePath = (path: string) => /^(?!https?:)(?!\/\/)[^?#\\]*[^?#\\/]\.\w+$/i.test(path)

/** The full address of a file on the server. A path that is not that of a file becomes `files/`, where nothing lies. */
export const serverBaseUrl = (path: string) => `${pictureHost()}/${isFilePath(path) ? path : 'files/'}`
