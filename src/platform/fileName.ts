/** A name that no other file has. */
export const fileName = (extension: string): string =>
  `${Date.now()}${Math.floor(Math.random() * 1_000_000)}.${extension}`;
