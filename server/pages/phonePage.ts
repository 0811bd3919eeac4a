/*
 * Wraps a body in the document frame that the phone pages have in common: language, viewport,
 * icon, title and base style.
 */
import { html, Markup } from './html.ts'

/** A page for a phone's browser. `style` is added to what all of them share. */
export function phonePage(title: string, style: string, body: Markup): Markup {
  // The styles must go in as `Markup`, because browsers do not decode entities inside a style
  // element, and the quotes around font names would break. The page's own style comes second, so
  // that it can override the shared one.
  return html`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover">
<link rel="icon" href="/icon-192.png">
<title>${title}</title>
<style>${new Markup(sharedStyle + style)}</style>
${body}
</html>
`
}

const sharedStyle = `
* { box-sizing: border-box; margin: 0 }
body { min-height: 100dvh; max-width: 430px; margin: 0 auto; color: #302d2c; background: #fff;
  font: 15px/1.6 "PingFang SC", "Noto Sans SC", "Noto Sans CJK SC", sans-serif; -webkit-font-smoothing: antialiased }
a { color: inherit; text-decoration: none }
.button { display: block; height: 50px; border-radius: 25px; background: #72659f; color: #fff;
  font-size: 16px; font-weight: 500; line-height: 50px; text-align: center; box-shadow: 0 8px 20px #54487f40 }
.button:active { background: #54487f }
.brand { font-size: 13px; letter-spacing: 2px; color: #9d9d9d; text-align: center }
`
