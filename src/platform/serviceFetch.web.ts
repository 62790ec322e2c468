/** A browser lets no page set or read these headers: they travel under names of their own. */
const RENAMED = ['cookie', 'origin'];

export const serviceFetch = (url: string, options: RequestInit = {}): Promise<Response> => {
  const headers = new Headers();
  for (const [name, value] of headerEntries(options.headers)) {
    headers.set(RENAMED.includes(name.toLowerCase()) ? `x-wrenfold-${name}` : name, value);
  }
  return fetch(url, { ...options, headers });
};

/** The headers as given: a `Headers` object would already have dropped the forbidden ones. */
function headerEntries(headers: HeadersInit | undefined): [string, string][] {
  if (!headers) return [];
  if (headers instanceof Headers) return [...headers.entries()];
  return Array.isArray(headers)
    ? headers.map(([name = '', value = '']) => [name, value])
    : Object.entries(headers);
}

export const replyCookie = (response: Response): string | null =>
  response.headers.get('x-wrenfold-set-cookie');
