import { readdirSync } from 'node:fs';

const folders = readdirSync(new URL('.', import.meta.url), { withFileTypes: true }).filter((one) => one.isDirectory());

/** The subjects' modules whose file names match, such as `orders/scenarios.ts`: they need no list that names them. */
export function loadFromSubjects<T>(name: RegExp): Promise<{ file: string; module: T }[]> {
  const files = folders.flatMap((folder) =>
    readdirSync(new URL(`${folder.name}/`, import.meta.url))
      .filter((file) => name.test(file))
      .map((file) => `${folder.name}/${file}`),
  );
  return Promise.all(
    files.map(async (file) => ({ file, module: (await import(new URL(file, import.meta.url).href)) as T })),
  );
}
