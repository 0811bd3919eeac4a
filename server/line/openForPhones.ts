import type { Server } from 'node:http'
import { toString as drawCode } from 'qrcode'
import { networkAddresses, openSecureLine } from './secureLine.ts'

/** Opens the server to phones in the same network. Returns the text about it for the terminal, with the first address as a QR code, too. */
export async function openForPhones(http: Server, folder: string, port: number): Promise<string> {
  const addresses = networkAddresses()
  if (addresses.length === 0) return ''
  try {
    await openSecureLine(http, { folder, port, addresses })
  } catch (error) {
    return `\n  There is no address for phones: ${error instanceof Error ? error.message : error}\n`
  }
  const [first = '', ...others] = addresses.map((address) => `https://${address}:${port}`)
  // Only for a terminal: the code is drawn by its colour commands.
  const code = process.stdout.isTTY ? `\n${await drawCode(first, { type: 'terminal', small: true })}` : ''
  return `
  On a phone in the same network   ${[first, ...others].join('   ')}
  The phone warns once that it does not know this computer: open the details, and go on.
${code}`
}
