/** What somebody outside has sent, as texts. Anything else that stands there is left out: it may not even become one. */
export const readTexts = (body: unknown): Record<string, string> =>
  Object.fromEntries(
    Object.entries(Object(body)).flatMap(([key, value]) =>
      typeof value === 'string' || typeof value === 'number' ? [[key, String(value)]] : [],
    ),
  )
