/*
 * Configures Vite for serving and building the application, and is also the base of the test
 * configuration. The plugins check the settings, supply generated modules, and cut the result into
 * scripts. Imports that begin with "@" lead to src, and those of react-native to its version for
 * the web.
 */
import { randomBytes } from 'node:crypto';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { madeModules } from './tools/media-plugin.mjs';
import { startScripts } from './tools/scripts-plugin.ts';
import { checkSettings } from './tools/settings-plugin.ts';
import { styleLabels } from './tools/style-labels-plugin.ts';
import { withoutTestDevice } from './tools/test-device-plugin.ts';
import { timeZoneRules } from './tools/time-zones-plugin.ts';

/**
 * The time and the hash, 16 random bytes as 32 hex digits, are made when this loads, so two builds
 * of the same sources differ.
 */
export default defineConfig({
  publicDir: 'assets/public',
  plugins: [
    checkSettings(),
    timeZoneRules(),
    madeModules(),
    styleLabels(),
    withoutTestDevice(),
    startScripts(),
  ],
  // What the build record says of this build.
  define: {
    'import.meta.env.VITE_BUILD_TIME': JSON.stringify(new Date().toISOString()),
    'import.meta.env.VITE_BUILD_HASH': JSON.stringify(randomBytes(16).toString('hex').toUpperCase()),
  },
  resolve: {
    alias: {
      '@': fileURLToPath(new URL('src', import.meta.url)),
      'react-native': 'react-native-web',
    },
    extensions: ['.web.js', '.ts', '.tsx', '.js', '.mjs', '.json'],
  },
  build: {
    target: 'es2022',
    outDir: 'dist',
    sourcemap: true,
    chunkSizeWarningLimit: 4000,
    rolldownOptions: {
      // Replaces the default handling of logs: what isn't handed to report is dropped.
      onLog(level, log, report) {
        // Libraries mark modules with "use client" for servers that render them, which means nothing here.
        const isForServers = log.code === 'MODULE_LEVEL_DIRECTIVE' && log.message.includes('use client');
        // The template engine runs what it has compiled itself.
        const isTemplateEngine = log.code === 'EVAL' && log.message.includes('dustjs-linkedin');
        // Each exception needs both the code and the text to match, so other uses of eval are
        // still reported.
        if (!isForServers && !isTemplateEngine) report(level, log);
      },
    },
  },
  optimizeDeps: { include: ['react-native-web'] },
  root: fileURLToPath(new URL('.', import.meta.url)),
});
