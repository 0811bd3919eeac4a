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
  /** The name of the service in the web, also where a server at home answers for it. */
  get webDomain(): string {
    return import.meta.env.VITE_WEB_DOMAIN ?? 'quovix.example'
  },
}

/** Pictures of a server that is set by hand come from its standard port. */
function pictureHost(): string {
  const override = PreferencesStore.getString('HANDLEINPUTIP')
  const colon = override.lastIndexOf(':')
  return colon > 'https'.length ? override.slice(0, colon) : override || ServerConfig.baseUrl
}

/**
 * A path with an ending, which no request has, and no complete address. Others write the addresses of pictures, and each is asked for
 * with its reader's login: one that leads to a request would have that phone act for its author.
 */
export const isFilePath = (path: string) => /^(?!https?:)(?!\/\/)[^?#\\]*[^?#\\/]\.\w+$/i.test(path)

/** The full address of a file that the server names by its path. Nothing lies at that of anything else. */
export const serverBaseUrl = (path: string) => `${pictureHost()}/${isFilePath(path) ? path : 'files/'}`
