/** What a copy of the value inherits from: loaders copy a package to add its default export. */
const inherited = new Proxy({}, { get: () => anything });

/** Stands for any package of the phone where no screen is drawn: whatever is asked of it is this same value. */
const anything = new Proxy(function anything() {}, {
  get: (_, name) => {
    // Not a promise, and a text where one is made of it.
    if (name === 'then') return undefined;
    return name === Symbol.toPrimitive ? () => '' : anything;
  },
  getPrototypeOf: () => inherited,
  apply: () => anything,
  construct: () => anything,
});

module.exports = anything;
