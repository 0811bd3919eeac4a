import { AppLogger } from '@/core/AppLogger'

/**
 * Brings the app's own font, once the first screen stands. A phone fetches only those slices whose letters it shows, and
 * draws them in its own font until then.
 */
export async function loadFonts() {
  try {
    await import('@fontsource-variable/noto-sans-sc/index.css')
  } catch (error) {
    AppLogger.warning(error, 'loadFonts')
  }
}
