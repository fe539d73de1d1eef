import { randomBytes } from 'node:crypto';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { madeModules } from './tools/media-plugin.mjs';
import { preloads } from './tools/preload-plugin.ts';

export default defineConfig({
  publicDir: 'assets/public',
  plugins: [madeModules(), preloads()],
  // What the build record says of this build.
  define: {
    'import.meta.env.VITE_BUILD_TIME': JSON.stringify(new Date().toISOString()),
    'import.meta.env.VITE_BUILD_HASH': JSON.stringify(randomBytes(16).toString('hex').toUpperCase()),
  },
  resolve: {
    alias: {
      'react-native': 'react-native-web',
      // The rules of all years before 1970 and after 2030 are most of the library's size.
      'moment-timezone': 'moment-timezone/builds/moment-timezone-with-data-1970-2030.js',
    },
    extensions: ['.web.js', '.ts', '.tsx', '.js', '.mjs', '.json'],
  },
  build: {
    target: 'es2022',
    outDir: 'dist',
    sourcemap: true,
    chunkSizeWarningLimit: 4000,
    rolldownOptions: {
      // Of the device layer only what is used gets in, so that the first script is small and the rest loads beside it.
      treeshake: {
        moduleSideEffects: [
          { test: /\/src\/platform\/for-tests/, sideEffects: true },
          { test: /\/src\/platform\//, sideEffects: false },
        ],
      },
      output: {
        codeSplitting: {
          groups: [
            // Fonts, pictures and sounds stay in the browser's cache when only code changes.
            { name: 'media', test: /virtual:/ },
            { name: 'react', test: /node_modules\/react\// },
            { name: 'react-dom', test: /node_modules\/(react-dom|scheduler)\// },
            { name: 'libraries', test: /node_modules\/(?!pusher-js|tinymce|.*socket|engine)/ },
          ],
        },
        // Much of these two is needed at once. So marked, they are compiled whole beside the rest, and not function
        // by function while the first page is drawn. In the application's own code that would take longer.
        postBanner: ({ name }) =>
          ['react-dom', 'libraries'].includes(name) ? '//# allFunctionsCalledOnLoad' : '',
      },
    },
  },
  optimizeDeps: { include: ['react-native-web'] },
  root: fileURLToPath(new URL('.', import.meta.url)),
});
