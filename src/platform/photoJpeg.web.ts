import { readBase64 } from './files.web';
import type { photoJpeg as onPhone } from './photoJpeg';

/** Runs beside the page, which would stand still for a second while a large photo is decoded and shrunk. */
const WORK = `onmessage = async ({ data: { file, part, size, quality } }) => {
  try {
    const picture = await createImageBitmap(file, ...part, size);
    const canvas = new OffscreenCanvas(picture.width, picture.height);
    canvas.getContext('bitmaprenderer').transferFromImageBitmap(picture);
    const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality });
    postMessage({ jpeg, width: canvas.width, height: canvas.height });
  } catch {
    postMessage(null);
  }
}`;

interface Answer {
  jpeg: Blob;
  width: number;
  height: number;
}

async function askWorker(question: object): Promise<Answer> {
  const script = URL.createObjectURL(new Blob([WORK], { type: 'text/javascript' }));
  const worker = new Worker(script);
  try {
    return await new Promise((resolve, reject) => {
      const fail = () => reject(new Error('The photo can not be read.'));
      worker.onmessage = ({ data }: MessageEvent<Answer | null>) => (data ? resolve(data) : fail());
      worker.onerror = fail;
      worker.postMessage(question);
    });
  } finally {
    worker.terminate();
    URL.revokeObjectURL(script);
  }
}

export const photoJpeg: typeof onPhone = async (uri, { width, height, quality }, crop) => {
  const { jpeg, ...size } = await askWorker({
    file: await (await fetch(uri)).blob(),
    part: crop ? [crop.originX, crop.originY, crop.width, crop.height] : [],
    size: { resizeWidth: width, resizeHeight: height, resizeQuality: 'high' },
    quality,
  });
  const address = URL.createObjectURL(jpeg);
  return { ...size, uri: address, base64: await readBase64(address) };
};
