import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { buildAssets } from './scripts/buildAssets.ts'
import { chromiumArguments, chromiumPath } from './scripts/chromium.ts'
import viteConfig from './vite.config.ts'

// Views are tested with the pictures that they show.
await buildAssets()

export default mergeConfig(
  viteConfig,
  defineConfig({
    test: {
      // Real servers and a real browser take their time on a busy machine.
      testTimeout: 120_000,
      hookTimeout: 120_000,
      // On a busy machine, a test may look too late. The report names the tests that needed two tries.
      retry: 1,
      expect: { poll: { timeout: 15_000 } },
      // Vitest reads this setting only here, not in a project.
      browser: { connectTimeout: 300_000 },
      projects: [
        {
          extends: true,
          test: {
            name: 'logic',
            environment: 'node',
            include: ['{src,server,scripts}/**/*.test.ts'],
            setupFiles: ['scripts/testPatience.ts'],
            globalSetup: ['server/plantForTests.ts'],
          },
        },
        {
          extends: true,
          test: {
            name: 'views',
            include: ['src/**/*.test.tsx'],
            setupFiles: ['scripts/testPatience.ts', 'scripts/viewTests.ts', 'src/ui/theme.css'],
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              viewport: { width: 375, height: 812 },
              provider: playwright({
                launchOptions: { executablePath: chromiumPath(), args: chromiumArguments },
                contextOptions: { hasTouch: true, locale: 'zh-CN' },
              }),
              instances: [{ browser: 'chromium' }],
            },
          },
        },
      ],
    },
  }),
)
