/** Texts and numbers of a request, as texts. Other values are dropped: `String()` throws for some objects. */
export const readTexts = (body: unknown): Record<string, string> =>
  Object.fromEntries(
    Object.entries(Object(body)).flatMap(([key, value]) =>
      typeof value === 'string' || typeof value === 'number' ? [[key, String(value)]] : [],
    ),
  )
