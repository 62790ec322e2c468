const LEAST_HEIGHT = 80;

/** Tells where the on-screen keyboard begins, measured from the window's top; null while it is away. */
export const followKeyboardTop = (listener: (top: number | null) => void): (() => void) => {
  const { visualViewport } = window;
  if (!visualViewport) return () => undefined;
  const tell = () => {
    const { height, offsetTop, scale } = visualViewport;
    // A page that is zoomed in shows less of itself too, and a browser's bars take a little.
    const isCovered = scale === 1 && window.innerHeight - height > LEAST_HEIGHT;
    listener(isCovered ? offsetTop + height : null);
  };
  tell();
  visualViewport.addEventListener('resize', tell);
  return () => visualViewport.removeEventListener('resize', tell);
};
