// The bundler puts whatever two pages share into one script that loads at start. Here that script is cut in three: what
// the start page needs loads at start, what the first pages need follows at once, the rest comes along with the first
// page that needs it.
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';

const START = 'StartUp';
const NEXT = ['Login', 'StoreHome', 'laterIcons', 'laterAsk', 'Decorate'];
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

/**
 * Runs in the browser, before the app: pages bring along the shared scripts, all of them unless `needs` names fewer. A
 * page's own script is fetched with them and runs after them: a page that is opened in between would stay broken.
 */
function bringShared(all, needs, first, here) {
  let load;
  Object.defineProperty(globalThis, '__loadBundleAsync', {
    get: () => load,
    set: (given) => {
      load = async (path) => {
        if (here.includes(path)) return;
        const shared = needs[path] ?? all;
        const fetched = Object.assign(document.createElement('link'), { rel: 'preload', as: 'script', href: path });
        if (shared.length) document.head.append(fetched);
        // Browsers keep a fetch that failed, by some servers' wish for a year, and answer the next one with it; Safari
        // until the new one is there as a whole.
        const bring = (one) =>
          given(one).catch(async () => {
            await (await fetch(one, { cache: 'reload' })).blob();
            return given(one);
          });
        await Promise.all(shared.map(bring));
        return bring(path);
      };
      // The first pages' scripts are fetched once the start stands, and run when their page opens.
      const fetchAhead = () => {
        const ahead = new Set(first.flatMap((path) => [...(needs[path] ?? all), path]));
        for (const href of ahead)
          document.head.append(Object.assign(document.createElement('link'), { rel: 'prefetch', as: 'script', href }));
      };
      addEventListener('load', () => setTimeout(fetchAhead, 1000));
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
  const page = join(folder, 'index.html');
  const html = readFileSync(page, 'utf8');
  const pages = names.filter((name) => !/^(__|worker-)/.test(name));
  const needed = new Map(pages.map((name) => [name, reach(readModules(join(scripts, name)))]));
  const isOf = (name, routes) => routes.includes(name.replace(/-[^-]*$/, ''));
  const neededBy = (isMeant) => new Set(pages.filter(isMeant).flatMap((name) => [...needed.get(name)]));
  const atStart = neededBy((name) => html.includes(name) || isOf(name, [START]));
  const next = neededBy((name) => isOf(name, NEXT));

  const write = (name, modules, end = '') => {
    const text = `${modules.map(({ code }) => code).join('\n')}\n${end}`;
    const file = `${name}-${createHash('md5').update(text).digest('hex')}.js`;
    writeFileSync(join(scripts, file), text);
    return `/${WEB}/${file}`;
  };
  const later = shared.filter((one) => !atStart.has(one));
  const parts = [
    ['__next', later.filter((one) => next.has(one))],
    ['__rest', later.filter((one) => !next.has(one))],
  ]
    .filter(([, modules]) => modules.length)
    .map(([name, modules]) => ({ modules, path: write(name, modules) }));

  const all = parts.map(({ path }) => path);
  const needs = {};
  for (const [name, found] of needed) {
    const brought = parts.filter(({ modules }) => modules.some((one) => found.has(one)));
    if (brought.length < all.length) needs[`/${WEB}/${name}`] = brought.map(({ path }) => path);
  }
  const first = pages.filter((name) => isOf(name, NEXT)).map((name) => `/${WEB}/${name}`);
  const own = pages.filter((name) => isOf(name, [START]));
  const here = own.map((name) => `/${WEB}/${name}`);
  const guard = `(${bringShared})(${[all, needs, first, here].map((one) => JSON.stringify(one))});`;
  const start = write(
    '__start',
    [...shared.filter((one) => atStart.has(one)), ...own.flatMap((name) => readModules(join(scripts, name)))],
    guard,
  );
  writeFileSync(`${page}.new`, html.replace(`/${WEB}/${common}`, start));
  renameSync(`${page}.new`, page);
  shortenNames(scripts, page);
}

/** The start names every page's script: a quarter of each digest tells them apart as well, and loads sooner. */
function shortenNames(scripts, page) {
  const short = (text) => text.replace(/-([\da-f]{8})[\da-f]{24}\.js\b/g, '-$1.js');
  for (const name of readdirSync(scripts)) {
    const file = join(scripts, name);
    writeFileSync(file, short(readFileSync(file, 'utf8')));
    renameSync(file, join(scripts, short(name)));
  }
  writeFileSync(page, short(readFileSync(page, 'utf8')));
}

/** Writes the scripts' small form beside them, for web hosts to send. */
export async function compress(folder) {
  const files = readdirSync(folder, { recursive: true }).filter((name) => /\.(js|html|css|wasm|svg)$/.test(name));
  await Promise.all(
    files.map(async (name) => {
      const small = await promisify(brotliCompress)(readFileSync(join(folder, name)));
      writeFileSync(join(folder, `${name}.br`), small);
    }),
  );
}
