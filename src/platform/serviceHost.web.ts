export const serviceHost: string = window.location.origin;
