/** Stands for a part of the phone of which the test needs little: any other function exists, and answers nothing. */
export const silent = (answers: object = {}): object =>
  new Proxy(answers, {
    get(known, name) {
      if (name in known || typeof name === 'symbol' || name === 'then') return Reflect.get(known, name);
      if (name === 'getConstants') return () => ({});
      // Some are classes, which the app makes or extends.
      return Object.assign(function answerNothing() {}, { prototype: silent() });
    },
  });
