// The bundler puts whatever two pages share into one script that loads at start. Here that script is cut in two: what
// the first pages need still loads at start, the rest comes along with the first page that needs it.
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const FIRST = ['StartUp', 'Login', 'StoreHome'];
const WEB = '_expo/static/js/web';

/** The modules of a script, each with those that must be there when it runs. */
function readModules(file) {
  return readFileSync(file, 'utf8')
    .split(/\n(?=__d\()/)
    .map((code) => {
      const found = /,(\d+),(\[[\d,]*\]|\{"0".*\})\);?\s*(?:__r\([\s\S]*|\/\/[\s\S]*)?$/.exec(code);
      if (!found) return { code, needs: [] };
      const { paths = {}, ...needs } = JSON.parse(found[2]);
      return { code, id: Number(found[1]), needs: Object.values(needs).filter((id) => !(id in paths)) };
    });
}

/** Runs in the browser, before the app: scripts that need the rest bring it along. */
function bringRest(rest, needy) {
  let load;
  Object.defineProperty(globalThis, '__loadBundleAsync', {
    get: () => load,
    set: (given) => {
      load = (path) => (needy.includes(path) ? Promise.all([given(rest), given(path)]) : given(path));
    },
  });
}

export function splitShared(folder) {
  const scripts = join(folder, WEB);
  const names = readdirSync(scripts);
  const common = names.find((name) => name.startsWith('__common-'));
  if (!common) return;
  const shared = readModules(join(scripts, common));
  if (shared.some(({ id }) => id === undefined)) throw new Error('The shared script of the browser app is unreadable.');
  const byId = new Map(shared.map((one) => [one.id, one]));

  const reach = (modules, found = new Set()) => {
    for (const { needs } of modules) {
      for (const one of needs.map((id) => byId.get(id))) {
        if (!one || found.has(one)) continue;
        found.add(one);
        reach([one], found);
      }
    }
    return found;
  };
  const pages = names.filter((name) => !/^(__|worker-)/.test(name));
  const needed = new Map(pages.map((name) => [name, reach(readModules(join(scripts, name)))]));
  const page = join(folder, 'index.html');
  const html = readFileSync(page, 'utf8');
  const isFirst = (name) => html.includes(name) || FIRST.includes(name.replace(/-[^-]*$/, ''));
  const start = new Set(pages.filter(isFirst).flatMap((name) => [...needed.get(name)]));
  const late = shared.filter((one) => !start.has(one));
  if (!late.length) return;

  const write = (name, text) => {
    const file = `${name}-${createHash('md5').update(text).digest('hex')}.js`;
    writeFileSync(join(scripts, file), text);
    return `/${WEB}/${file}`;
  };
  const text = (modules) => modules.map(({ code }) => code).join('\n');
  const rest = write('__rest', text(late));
  const needy = pages.filter((name) => late.some((one) => needed.get(name).has(one))).map((name) => `/${WEB}/${name}`);
  const guard = `(${bringRest})(${JSON.stringify(rest)},${JSON.stringify(needy)});`;
  const first = write('__start', `${text(shared.filter((one) => start.has(one)))}\n${guard}`);

  writeFileSync(`${page}.new`, html.replace(`/${WEB}/${common}`, first));
  renameSync(`${page}.new`, page);
}
