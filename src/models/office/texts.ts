/** Staff texts as the server keeps them: "<br />" breaks a line, and U+007F means nothing. */
export const plainLines = (text: string | undefined): string =>
  (text ?? '').replaceAll('\x7f', '').replaceAll(/<br ?\/?>/g, '\n');

const MARK = /<span[^>]*>(.*?)<\/span>/g;

/** What somebody shares, apart from the people whom he mentions at its end. */
export function readMoment(text: string | undefined): { text: string; names: string[] } {
  const lines = plainLines(text);
  return {
    names: [...lines.matchAll(MARK)].map(([, name]) => name),
    text: lines.replaceAll(/<span.*<\/span>/g, '').trimEnd(),
  };
}

/** The mark under which `readMoment` finds a name again. */
export const mentionOf = (name: string): string => `<span class='correlation'>@${name}</span>`;
