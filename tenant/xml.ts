/** A small reader of the XML that the app sends: elements, attributes, texts, CDATA. */
export interface Xml {
  name: string;
  attributes: Record<string, string>;
  text: string;
  children: Xml[];
  /** The text of the first child of that name, whatever its letter case. */
  get(name: string): string;
  /** All children of that name. */
  all(name: string): Xml[];
}

const entities: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };
const plain = (text: string) =>
  text.replace(/&(?:#x([\da-f]+)|#(\d+)|(\w+));/gi, (all, hex, digits, name) =>
    hex || digits ? String.fromCodePoint(Number.parseInt(hex ?? digits, hex ? 16 : 10)) : (entities[name] ?? all),
  );

function element(name: string, attributes: Record<string, string> = {}): Xml {
  const same = (child: Xml, wanted: string) => child.name.toLowerCase() === wanted.toLowerCase();
  const children: Xml[] = [];
  return {
    name,
    attributes,
    text: '',
    children,
    get: (wanted) => children.find((child) => same(child, wanted))?.text ?? '',
    all: (wanted) => children.filter((child) => same(child, wanted)),
  };
}

const PIECE =
  /<!\[CDATA\[([\s\S]*?)\]\]>|<\?[\s\S]*?\?>|<!--[\s\S]*?-->|<(\/?)([\w:.-]+)((?:\s+[\w:.-]+\s*=\s*(?:"[^"]*"|'[^']*'))*)\s*(\/?)>|([^<]+)/g;

export function readXml(source: string): Xml {
  const root = element('');
  const open = [root];
  for (const [, cdata, closes, name, attributes = '', empty, text] of source.matchAll(PIECE)) {
    const top = open[open.length - 1] as Xml;
    if (cdata !== undefined) top.text += cdata;
    else if (text !== undefined) top.text += plain(text).trim() && plain(text);
    else if (closes) {
      if (open.length < 2 || top.name !== name) throw new SyntaxError(`</${name}> closes nothing`);
      open.pop();
    } else if (name) {
      const pairs = [...attributes.matchAll(/([\w:.-]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g)];
      const child = element(name, Object.fromEntries(pairs.map(([, key, a, b]) => [key, plain(a ?? b ?? '')])));
      top.children.push(child);
      if (!empty) open.push(child);
    }
  }
  if (open.length > 1) throw new SyntaxError(`<${open[open.length - 1]?.name}> is not closed`);
  return root;
}
