import { AppLogger } from '@/core/AppLogger'

/**
 * Loads the app's own font. Call it after the first screen has been drawn. The browser fetches only the slices whose characters are
 * shown, and draws them in a font of the phone until then.
 */
export async function loadFonts() {
  try {
    await import('@fontsource-variable/noto-sans-sc/index.css')
  } catch (error) {
    AppLogger.warning(error, 'loadFonts')
  }
}
