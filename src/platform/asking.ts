import { checkPermission, type Permission, type PermissionState, requestSystem } from './permissions';
import { keyValueStore } from './storage';

let explain =
  async (_: Permission): Promise<() => void> =>
  () => {};

/**
 * `show` says what a permission is for until the function that it returns is called: Android's own question leaves that
 * open.
 */
export function onAsking(show: typeof explain): void {
  explain = show;
}

const refusedKey = (permission: Permission) => `refused_${permission}`;
const asked = new Map<Permission, Promise<PermissionState>>();

async function ask(permission: Permission): Promise<PermissionState> {
  const end = await explain(permission);
  try {
    const state = await requestSystem(permission);
    if (state === 'granted') await keyValueStore.remove(refusedKey(permission));
    else await keyValueStore.write(refusedKey(permission), 'true');
    return state;
  } finally {
    asked.delete(permission);
    end();
  }
}

/** For what a press needs: asks as long as the system still lets it, one question for all who wait for the answer. */
export async function requestPermission(permission: Permission): Promise<PermissionState> {
  const state = await checkPermission(permission);
  if (state !== 'denied') return state;
  const answer = asked.get(permission) ?? ask(permission);
  asked.set(permission, answer);
  return answer;
}

/** For what the app can do without: whoever has refused is not asked again. */
export async function wishPermission(permission: Permission): Promise<boolean> {
  if (!asked.has(permission) && (await keyValueStore.read(refusedKey(permission))))
    return (await checkPermission(permission)) === 'granted';
  return (await requestPermission(permission)) === 'granted';
}
