import vue from '@vitejs/plugin-vue';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

const backend = `http://localhost:${process.env.BACKEND_PORT ?? 8081}`;

export default defineConfig({
  // Pictures are served from public/ as they are named.
  plugins: [vue({ template: { transformAssetUrls: false } })],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  server: { port: 8080, proxy: { '/api': backend, '/content': backend } },
  build: {
    target: 'es2022',
    chunkSizeWarningLimit: 400,
    rollupOptions: {
      output: {
        // The service worker tells catalogues from the app's code by their folder.
        chunkFileNames: ({ facadeModuleId }) =>
          facadeModuleId?.includes('/i18n/catalogues/')
            ? 'assets/catalogues/[name].[hash].js'
            : 'assets/[name]-[hash].js',
      },
    },
  },
  test: {
    include: ['{src,server,words}/**/*.test.ts'],
    environment: 'node',
    testTimeout: 20_000,
  },
});
