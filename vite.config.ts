import react from '@vitejs/plugin-react'
import pxToRem from 'postcss-pxtorem'
import { defaultClientConditions, defineConfig } from 'vite'
import { iconsInPages } from './scripts/pageFiles.ts'
import { serverPaths } from './server/serverPaths.ts'

/** Where the local server listens while `npm run dev` runs; the development server forwards to it. */
const localServer = process.env.LOCAL_SERVER ?? 'http://localhost:8081'

/**
 * Sizes in style sheets are those of a design 375 px wide. One rem is 16 of its pixels, and theme.css ties the rem to
 * the width of the app's frame: so everything, antd-mobile's own views included, grows with the phone.
 */
const postcssPlugins = [pxToRem({ rootValue: 16, propList: ['*'], unitPrecision: 4, minPixelValue: 1.01 })]

/** No warnings about slow plugins: only the machine is slow, and `npm start` would show them at the first start. */
const rolldownOptions = { checks: { pluginTimings: false } }

export default defineConfig({
  plugins: [react(), iconsInPages()],
  // Without `es2015`, the bundle would contain the build of rxjs for old browsers.
  resolve: { tsconfigPaths: true, conditions: ['es2015', ...defaultClientConditions] },
  css: { postcss: { plugins: postcssPlugins } },
  build: {
    target: 'es2022',
    // "assets" is taken: pictures, sounds and data of the app live there.
    assetsDir: 'bundle',
    // Does not preload a page's own file: `import()` requests it at once anyway. In WebKit, a file whose preload has failed stays missing.
    modulePreload: {
      resolveDependencies: (file, files, { hostType }) =>
        hostType === 'js' ? files.filter((other) => other !== file) : files,
    },
    rolldownOptions,
  },
  optimizeDeps: {
    exclude: ['@sqlite.org/sqlite-wasm'],
    // A dependency that Vite finds only later reloads the page, and breaks a running test.
    include: [
      ...['react', 'react-dom/client', 'rxjs', 'dayjs', 'dayjs/plugin/utc'],
      ...['virtua', 'virtua/unstable_core'],
      ...['antd-mobile', 'antd-mobile-icons', '@use-gesture/react', '@react-spring/web'],
      ...['barcode-detector/ponyfill', '@ffmpeg/ffmpeg', 'leaflet', 'client-zip', 'qrcode'],
    ],
  },
  worker: { format: 'es', rolldownOptions },
  server: {
    port: 8080,
    proxy: Object.fromEntries(
      serverPaths.map((path) => [path, { target: localServer, ws: path === '/ws/', changeOrigin: false }]),
    ),
  },
})
