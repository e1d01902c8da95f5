import { defineConfig } from 'vite';

export default defineConfig({
  root: 'app/public',
  resolve: { tsconfigPaths: true },
  build: { outDir: '../../dist', emptyOutDir: true, target: 'es2023' },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
});
