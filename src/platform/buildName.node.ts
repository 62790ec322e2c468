export const buildName = (): string | undefined => undefined;
