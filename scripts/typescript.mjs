// Lets plain Node.js run TypeScript files: `node --import ./scripts/typescript.mjs file.ts`.
import { readFileSync } from 'node:fs';
import * as node from 'node:module';
import { fileURLToPath } from 'node:url';
import { isMainThread } from 'node:worker_threads';
import { transformSync } from 'rolldown/utils';

export function load(url, context, next) {
  if (!url.endsWith('.ts')) return next(url, context);
  const file = fileURLToPath(url);
  const { code, errors } = transformSync(file, readFileSync(file, 'utf8'), { lang: 'ts', sourcemap: false });
  if (errors.length) throw new SyntaxError(`${file}: ${errors[0].message}`);
  return { format: 'module', source: code, shortCircuit: true };
}

// Node.js 20 reads them in a thread of its own.
if (node.registerHooks) node.registerHooks({ load });
else if (isMainThread) node.register(import.meta.url);
