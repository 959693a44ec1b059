// Icons are named where they are used, as in <Icon icon="truck-line" />. This takes the drawings of all names that stand
// in the sources from the icon family into `src/assets/icons.js`; the bundler's configuration has it written anew.
const { existsSync, readdirSync, readFileSync, watch, writeFileSync } = require('node:fs');
const { join } = require('node:path');

const src = join(__dirname, '..', 'src');
const target = join(src, 'assets', 'icons.js');
const NAME = /['"]([a-z\d]+(?:-[a-z\d]+)*-(?:line|fill))['"]/g;
const KEPT = ['d', 'fill-rule', 'stroke-width', 'stroke-linecap', 'stroke-linejoin'];
const IMPLIED = ['fill', 'stroke', 'clip-rule'];

/** The paths of an icon as properties; whoever draws them gives the colour. One without a colour only spans the box. */
function shapesOf(name, body) {
  const tags = body.match(/<[^/][^>]*>/g).filter((tag) => !/^<g fill="none"|^<path d=/.test(tag));
  return tags.map((tag) => {
    const given = [...tag.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, key, value]) => [key, value]);
    if (!tag.startsWith('<path') || given.some(([key]) => !KEPT.includes(key) && !IMPLIED.includes(key)))
      throw new Error(`The icon "${name}" is more than plain paths: choose another one.`);
    const kept = given.filter(([key]) => KEPT.includes(key));
    return Object.fromEntries(
      kept.map(([key, value]) => [
        key.replace(/-./, (sign) => sign[1].toUpperCase()),
        key === 'stroke-width' ? Number(value) : value,
      ]),
    );
  });
}

function writeIcons() {
  const { icons, aliases } = require('@iconify-json/mingcute/icons.json');
  const files = readdirSync(src, { recursive: true }).filter((file) => /(?<!\.test|\.d)\.tsx?$/.test(file));
  const named = files.flatMap((file) => [...readFileSync(join(src, file), 'utf8').matchAll(NAME)].map((one) => one[1]));
  const lines = [...new Set(named)].sort().flatMap((name) => {
    const icon = icons[name] ?? icons[aliases[name]?.parent];
    return icon ? `  ${JSON.stringify(name)}: ${JSON.stringify(shapesOf(name, icon.body))},\n` : [];
  });
  const text = `export const icons = {\n${lines.join('')}};\n`;
  if (!existsSync(target) || readFileSync(target, 'utf8') !== text) writeFileSync(target, text);
}

/** Names that are written while the app runs from its sources get their drawings at once. */
function watchIcons() {
  const write = (_event, file) => {
    if (/\.tsx?$/.test(file ?? '')) writeIcons();
  };
  watch(src, { recursive: true, persistent: false }, write);
}

module.exports = { writeIcons, watchIcons };
