const secrets = new Map<string, string>();

export const randomBytes = (length: number): Uint8Array => crypto.getRandomValues(new Uint8Array(length));

export async function keptSecret(name: string, fresh: string): Promise<string> {
  if (!secrets.has(name)) secrets.set(name, fresh);
  return secrets.get(name) as string;
}
