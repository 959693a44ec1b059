const SCRIPTS = /\/_expo\/static\/js\/web\/[\w-]+\.js/g;

/** A large script looked through at once keeps a phone from answering for a third of a second. */
const PIECE = 64_000;
const LONGEST_PATH = 100;

const own = () => [...document.scripts].map(({ src }) => src && new URL(src).pathname);

/** Whether the server has other scripts by now than those that run here. */
export async function hasUpdate(): Promise<boolean> {
  const page = await fetch(location.href, { cache: 'no-cache' });
  const newest = (await page.text()).match(SCRIPTS) ?? [];
  return newest.some((path) => !own().includes(path));
}

/** The same for what could not be loaded: a newer release may have taken it off the server, and then waits there. */
export const isLeftBehind = hasUpdate;

/**
 * Lets the browser keep all scripts of this release, each of which names those that it may bring along: a newer one may
 * take them off the server while somebody is in the middle of an order.
 */
export async function keepRelease(): Promise<void> {
  if ((navigator as { connection?: { saveData?: boolean } }).connection?.saveData) return;
  const paths = new Set(own().filter((path) => path.match(SCRIPTS)));
  for (const path of paths) {
    const reply = await fetch(path, { priority: 'low' });
    if (!reply.ok) return;
    const script = await reply.blob();
    for (let at = 0; at < script.size; at += PIECE) {
      const piece = await script.slice(at, at + PIECE + LONGEST_PATH).text();
      for (const name of piece.match(SCRIPTS) ?? []) paths.add(name);
    }
  }
}

/** A browser loads the newest scripts by itself, at the next start. */
export const syncUpdate = async (): Promise<'none' | 'installed'> => 'none';

/** `place` is handed to the next start. */
export async function restartApp(place?: object): Promise<void> {
  history.replaceState({ ...history.state, place }, '');
  location.reload();
}

/** What the start before has handed on, once. */
export function placeBefore(): unknown {
  const { place, ...state } = history.state ?? {};
  if (place) history.replaceState(state, '');
  return place;
}
