/**
 * Plays a short sound of the app as soon as it is loaded: beside whatever else plays, and not on a silenced phone.
 * The returned function ends it.
 */
export function playSound(source: number): () => void {
  let ended = false;
  let end = (): void => undefined;
  const play = async (): Promise<void> => {
    // The app's start needs no player.
    const { createAudioPlayer, setAudioModeAsync } = await import('expo-audio');
    if (ended) return;
    const player = createAudioPlayer(source);
    end = () => player.remove();
    await new Promise<void>((resolve) => {
      player.addListener('playbackStatusUpdate', ({ isLoaded }) => isLoaded && resolve());
      if (player.isLoaded) resolve();
    });
    await setAudioModeAsync({ playsInSilentMode: false, interruptionMode: 'mixWithOthers' });
    if (!ended) player.play();
  };
  // A phone that can't play it does without.
  play().catch(() => undefined);
  return () => {
    ended = true;
    end();
  };
}
