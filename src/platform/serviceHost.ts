/** The address of the maker's service, set when the app is built; the browser build is served by the service itself. */
export const serviceHost: string = process.env.EXPO_PUBLIC_SERVICE_HOST ?? 'http://localhost:8090';
