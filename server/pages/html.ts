/** Text that is markup already. */
export class Markup {
  constructor(readonly text: string) {}
}

const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

/**
 * Replaces all signs in one pass, so the `&` of a new entity is not escaped again: `<` becomes
 * `&lt;` and not `&amp;lt;`.
 */
const escaped = (value: string) => value.replace(/[&<>"']/g, (sign) => escapes[sign] ?? '')

/** Markup with every value escaped: html`<h1>${title}</h1>`. */
export function html(parts: TemplateStringsArray, ...values: (string | Markup)[]): Markup {
  // `Markup` passes unchanged, which lets templates be nested.
  const texts = values.map((value) => (value instanceof Markup ? value.text : escaped(value)))
  return new Markup(parts.map((part, index) => part + (texts[index] ?? '')).join(''))
}
