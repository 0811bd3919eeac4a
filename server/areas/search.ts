import type { LocalServer } from '../app.ts'

/** Kept by the operator. */
const hintWords = ['文艺写真', '海边婚纱', '毕业季合影', '日系胶片', '古风汉服', '宝宝百天照']

export function searchArea(server: LocalServer) {
  server.on('GET', '/search/search_banner/', 'guest', () => hintWords)
}
