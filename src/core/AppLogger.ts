const pieceLength = 300

const stamp = (date: Date) => {
  const two = (value: number) => String(value).padStart(2, '0')
  const day = `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
  const time = `${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`
  return `${day} ${time}.${String(date.getMilliseconds()).padStart(3, '0')}`
}

/** File and line of the first frame of a stack trace that names a source file. */
function callSite(trace: string | undefined): { file: string; line: string } | undefined {
  const match = trace?.match(/([\w.-]+\.[cm]?[jt]sx?)[^:\s]*:(\d+)/)
  return match ? { file: match[1] as string, line: match[2] as string } : undefined
}

function textOf(message: unknown): string {
  if (message instanceof Error) return `${message.name}: ${message.message}`
  if (typeof message !== 'object' || message === null) return String(message)
  try {
    return JSON.stringify(message)
  } catch {
    return String(message)
  }
}

/**
 * The debug log. It prints in development only, never in production.
 * Never log what a user wrote, a phone number, a password or a token.
 */
export const AppLogger = {
  silent: !import.meta.env?.DEV || import.meta.env?.MODE === 'test',

  info: (message: unknown, functionName?: string, trace?: string) => write('🌟', message, functionName, trace),
  success: (message: unknown, functionName?: string, trace?: string) => write('✅️', message, functionName, trace),
  error: (message: unknown, functionName?: string, trace?: string) => write('❌', message, functionName, trace),
  warning: (message: unknown, functionName?: string, trace?: string) => write('⚠️', message, functionName, trace),
}

function write(mark: string, message: unknown, functionName?: string, trace?: string) {
  // Checked first, so that a silent logger does not even build the text.
  if (AppLogger.silent) return
  const site = callSite(trace ?? (message instanceof Error ? message.stack : undefined))
  const parts = [`「霁岚」 ${mark} 「${stamp(new Date())}」`]
  if (site) parts.push(` ${mark} 文件：「${site.file}」`)
  if (functionName) parts.push(` ${mark} 函数：「${functionName}」`)
  if (site) parts.push(` ${mark} 行数：${site.line}`)
  console.log(`${parts.join('')} : `)

  const text = textOf(message)
  for (let start = 0; start === 0 || start < text.length; start += pieceLength) {
    console.log(text.slice(start, start + pieceLength))
  }
}
