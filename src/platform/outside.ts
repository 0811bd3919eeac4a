/**
 * Services outside the app's own server: WeChat, push, maps. A browser does not reach them, so the server stands in for
 * them.
 */
export const outside = {
  /** Address of the server that stands in for them. Set by src/app/connectServices.ts. */
  host: () => '',

  /**
   * Shows a page of such a service over the app, and returns its result, or undefined if the user leaves it. Throws if it does
   * not load. Set by src/app/connectServices.ts.
   */
  showCashier: async (_path: string, _params: Record<string, string>): Promise<unknown> => undefined,

  address: (path: string) => `${outside.host()}/outside/${path}`,

  /** Fails when there is no answer. With a body it is a POST. */
  async ask<Reply>(path: string, body?: object): Promise<Reply> {
    const post = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(body) }
    const response = await fetch(outside.address(path), {
      ...(body && post),
      signal: AbortSignal.timeout(30_000),
    })
    return response.json()
  },
}
