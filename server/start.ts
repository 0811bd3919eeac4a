import { createServer } from './app.ts'

const port = Number(process.env.PORT ?? 8080)
const folder = process.env.QUOVIX_DATA ?? 'data'

const server = await createServer({ folder })
const address = await server.listen(port)
console.log(`Quovix: ${address}`)
