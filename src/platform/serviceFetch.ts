/** Sends a request to the maker's service. Cookies and the origin travel in the headers that the caller gives. */
export const serviceFetch = (url: string, options: RequestInit = {}): Promise<Response> =>
  fetch(url, options);

/** The cookie that a reply sets. */
export const replyCookie = (response: Response): string | null => response.headers.get('set-cookie');
