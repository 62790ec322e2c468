import { useEffect, useEffectEvent, useState } from 'react';
import { Image } from 'react-native';
import { knownPictureUrl, pictureUrl } from './files.web';
import type { PhotoImageProps } from './photoImage';

/** Where the browser finds a photo's bytes; nothing while it looks for them. */
function usePictureUrl(uri: string, onError?: () => void): string | undefined {
  const [found, setFound] = useState<{ uri: string; url: string } | null>(null);
  const known = knownPictureUrl(uri);
  const failed = useEffectEvent(() => onError?.());
  useEffect(() => {
    if (known !== undefined) return;
    let current = true;
    pictureUrl(uri).then(
      (url) => {
        if (current) setFound({ uri, url });
      },
      () => {
        if (current) failed();
      },
    );
    return () => {
      current = false;
    };
  }, [uri, known]);
  return known ?? (found?.uri === uri ? found.url : undefined);
}

/** A blur fades towards the edges of a picture: the same photo beneath it keeps them closed. */
export const PhotoImage = ({ uri, blur, ...others }: PhotoImageProps) => {
  const url = usePictureUrl(uri, others.onError);
  if (url === undefined) return null;
  return (
    <>
      {blur > 0 && <Image source={{ uri: url }} resizeMode="stretch" style={others.style} />}
      <Image {...others} source={{ uri: url }} blurRadius={blur} resizeMode="stretch" />
    </>
  );
};

/** The browser's own call has no promise. */
export const photoSize = async (uri: string): Promise<{ width: number; height: number }> => {
  const url = await pictureUrl(uri);
  return new Promise((resolve, reject) =>
    Image.getSize(url, (width, height) => resolve({ width, height }), reject),
  );
};
