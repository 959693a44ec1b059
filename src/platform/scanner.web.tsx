import { useEffect, useRef } from 'react';
import type { ReadInputBarcodeFormat } from 'zxing-wasm/reader';
import { chooseFiles } from './picker.web';
import type { CodeType, withoutCamera as Help, ScannerViewProps } from './scanner';

const formats: Partial<Record<CodeType, ReadInputBarcodeFormat>> = {
  upc_e: 'UPCE',
  ean8: 'EAN8',
  ean13: 'EAN13',
  code39: 'Code39',
  code93: 'Code93',
  code128: 'Code128',
  datamatrix: 'DataMatrix',
  itf14: 'ITF',
  pdf417: 'PDF417',
  qr: 'QRCode',
};

const WIDEST = 960;
const PAUSE = 150;

type Read = (picture: Blob | ImageData, types: readonly CodeType[]) => Promise<string | undefined>;

/** Reads pictures with the program that comes with the app: by itself the library would fetch it from elsewhere. */
async function loadReader(): Promise<Read> {
  const [{ prepareZXingModule, readBarcodes }, program] = await Promise.all([
    import('zxing-wasm/reader'),
    import('zxing-wasm/reader/zxing_reader.wasm'),
  ]);
  await prepareZXingModule({ overrides: { locateFile: () => program.default }, fireImmediately: true });
  return async (picture, types) => {
    const [code] = await readBarcodes(picture, {
      formats: types.flatMap((type) => formats[type] ?? []),
      maxNumberOfSymbols: 1,
    });
    return code?.text;
  };
}

function frameOf(video: HTMLVideoElement, canvas: HTMLCanvasElement): ImageData | undefined {
  if (video.readyState < video.HAVE_CURRENT_DATA || !video.videoWidth) return undefined;
  const scale = Math.min(1, WIDEST / Math.max(video.videoWidth, video.videoHeight));
  canvas.width = Math.round(video.videoWidth * scale);
  canvas.height = Math.round(video.videoHeight * scale);
  const pen = canvas.getContext('2d', { willReadFrequently: true });
  pen?.drawImage(video, 0, 0, canvas.width, canvas.height);
  return pen?.getImageData(0, 0, canvas.width, canvas.height);
}

/** Reads codes from the camera until the returned function is called. */
function watch(video: HTMLVideoElement, now: () => ScannerViewProps): () => void {
  let stream: MediaStream | undefined;
  let over = false;
  const stop = () => {
    over = true;
    for (const track of stream?.getTracks() ?? []) track.stop();
  };
  const run = async () => {
    stream = await navigator.mediaDevices.getUserMedia({
      video: { facingMode: 'environment', width: { ideal: 1280 } },
    });
    if (over) return stop();
    video.srcObject = stream;
    await video.play();
    const read = await loadReader();
    const canvas = document.createElement('canvas');
    while (!over) {
      const frame = frameOf(video, canvas);
      const data = frame && (await read(frame, now().types));
      if (data !== undefined && !over) now().onRead({ data });
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
    }
  };
  run().catch(() => {
    if (!over) now().onCamera(false);
    stop();
  });
  return stop;
}

export function ScannerView(props: ScannerViewProps) {
  const video = useRef<HTMLVideoElement>(null);
  const latest = useRef(props);
  latest.current = props;
  useEffect(() => (video.current ? watch(video.current, () => latest.current) : undefined), []);

  const { torch } = props;
  useEffect(() => {
    const stream = video.current?.srcObject;
    const track = stream instanceof MediaStream ? stream.getVideoTracks()[0] : undefined;
    // Most cameras of computers have no lamp.
    track?.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] }).catch(() => {});
  }, [torch]);
  return (
    <video
      ref={video}
      muted
      playsInline
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' }}
    />
  );
}

export const withoutCamera: typeof Help = {
  title: '从图片识别',
  async run(types) {
    const [picture] = await chooseFiles('image/*');
    if (!picture) return undefined;
    const read = await loadReader();
    return (await read(picture, types)) ?? '';
  },
};
