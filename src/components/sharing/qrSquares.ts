export interface QrDrawing {
  /** The dark squares as an SVG path of 1 × 1 squares. */
  path: string;
  /** How many squares a side has. */
  side: number;
}

/** Each byte of the text's UTF-8 as a character of its own, as the encoder takes them. */
const toBytes = (text: string) =>
  encodeURIComponent(text).replace(/%(..)/g, (_, hex) => String.fromCharCode(Number.parseInt(hex, 16)));

/** Works out a text's QR code. The encoder is loaded at the first one. */
export async function drawQr(text: string): Promise<QrDrawing> {
  const { default: qrcode } = await import('qrcode-generator');
  const code = qrcode(0, 'M');
  code.addData(toBytes(text));
  code.make();
  const side = code.getModuleCount();
  let path = '';
  for (let y = 0; y < side; y += 1) {
    for (let x = 0; x < side; x += 1) {
      const from = x;
      while (x < side && code.isDark(y, x)) x += 1;
      if (x > from) path += `M${from} ${y}h${x - from}v1H${from}z`;
    }
  }
  return { path, side };
}
