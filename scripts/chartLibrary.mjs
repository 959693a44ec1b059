// Writes what runs beside a chart as text for the phones' web view: `node scripts/chartLibrary.mjs`, after a change of
// src/kit/chart/page.ts or another version of the chart library.
import { writeFileSync } from 'node:fs';
import { rolldown } from 'rolldown';

const bundle = await rolldown({
  input: 'src/kit/chart/page.ts',
  transform: { target: 'es2018', define: { 'process.env.NODE_ENV': '"production"' } },
});
const { output } = await bundle.generate({ format: 'iife', name: 'chartPage', minify: true });
const code = output[0].code.replaceAll('</script', '<\\/script');
writeFileSync(
  'src/assets/chartLibrary.ts',
  `// biome-ignore-all lint: written by scripts/chartLibrary.mjs\n// biome-ignore-all format: as above\nexport default ${JSON.stringify(code)};\n`,
);
console.log(`src/assets/chartLibrary.ts: ${Math.round(code.length / 1024)} KB`);
