import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

/** A part of a photo, in its pixels. */
export interface Crop {
  originX: number;
  originY: number;
  width: number;
  height: number;
}

interface PhotoJpeg {
  uri: string;
  width: number;
  height: number;
  /** The JPEG's bytes, without a "data:" prefix. */
  base64?: string | null;
}

interface JpegSize {
  /** Of two sides the missing one follows. */
  width?: number;
  height?: number;
  quality: number;
}

/** Writes a photo, or a part of it, as a JPEG of another size. */
export async function photoJpeg(
  uri: string,
  { quality, ...size }: JpegSize,
  crop?: Crop,
): Promise<PhotoJpeg> {
  const context = ImageManipulator.manipulate(uri);
  try {
    const image = await (crop ? context.crop(crop) : context).resize(size).renderAsync();
    try {
      return await image.saveAsync({ compress: quality, format: SaveFormat.JPEG, base64: true });
    } finally {
      image.release();
    }
  } finally {
    // The pixels of a large photo must not wait for the next collection of garbage.
    context.release();
  }
}
