import { Asset } from 'expo-asset';

/** A browser that keeps pages silent until they are touched plays nothing. */
export function playSound(source: number): () => void {
  const player = new Audio(Asset.fromModule(source).uri);
  player.play().catch(() => undefined);
  return () => player.pause();
}
