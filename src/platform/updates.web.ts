const MAIN = /\/index-\w+\.js/;

/** Whether the server has other scripts by now than those that run here. */
export async function hasUpdate(): Promise<boolean> {
  const page = await fetch(location.href, { cache: 'no-cache' });
  const [newest] = MAIN.exec(await page.text()) ?? [];
  return newest !== undefined && ![...document.scripts].some(({ src }) => src.endsWith(newest));
}

/** A browser loads the newest scripts by itself, at the next start. */
export const syncUpdate = async (): Promise<'none' | 'installed'> => 'none';
export const restartApp = async (): Promise<void> => location.reload();
