import { defineConfig } from 'vite';
import { moduleRegistry } from './scripts/modules.ts';

export default defineConfig({
  root: 'app/public',
  plugins: [moduleRegistry()],
  resolve: { tsconfigPaths: true },
  build: { outDir: '../../dist', emptyOutDir: true, target: 'es2023' },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
});
