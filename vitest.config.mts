import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';
import { writeIcons } from './scripts/icons.js';

writeIcons();

const src = fileURLToPath(new URL('./src/', import.meta.url));

export default defineConfig({
  resolve: {
    alias: [
      { find: /^react-native$/, replacement: 'react-native-web' },
      { find: /^@\//, replacement: src },
    ],
    // `storage.node.ts` stands in for what a phone or a browser gives.
    extensions: ['.node.ts', '.web.tsx', '.web.ts', '.tsx', '.ts', '.mjs', '.js', '.json'],
  },
  test: {
    environment: 'node',
    // Only a test that hangs fails by the clock, also on a machine that does other things.
    testTimeout: 30_000,
    hookTimeout: 60_000,
    include: ['src/**/*.test.ts', 'tenant/**/*.test.ts'],
    server: { deps: { inline: [/react-native-web/] } },
  },
});
