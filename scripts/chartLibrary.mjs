// Writes what runs beside a chart as text for the phones' web view; the bundler's configuration has it written anew.
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { rolldown } from 'rolldown';

const src = join(import.meta.dirname, '..', 'src');
const bundle = await rolldown({
  input: join(src, 'kit', 'chart', 'page.ts'),
  transform: { target: 'es2018', define: { 'process.env.NODE_ENV': '"production"' } },
});
const { output } = await bundle.generate({ format: 'iife', name: 'chartPage', minify: true });
const code = output[0].code.replaceAll('</script', '<\\/script');
writeFileSync(join(src, 'assets', 'chartLibrary.js'), `export default ${JSON.stringify(code)};\n`);
