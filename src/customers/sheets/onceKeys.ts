/** Gives the same key to the same text, so that what is sent again after a lost reply is known as the same. */
export function onceKeys(newKey: () => string): (text: string) => string {
  let last = { text: '', key: '' };
  return (text) => {
    if (last.key === '' || last.text !== text) last = { text, key: newKey() };
    return last.key;
  };
}
