let region: HTMLElement | undefined;

/** Has the screen reader say a text. */
export const announce = (text: string): void => {
  if (!region) {
    region = document.createElement('div');
    region.setAttribute('aria-live', 'polite');
    region.style.cssText = 'position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)';
    document.body.append(region);
  }
  // A line of its own each time: a text that stays the same would not be read again.
  const line = document.createElement('p');
  line.textContent = text;
  region.replaceChildren(line);
};
