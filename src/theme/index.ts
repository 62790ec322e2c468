export * from './colorPresets';
export * from './palette';
export * from './sizes';
export * from './typeScale';
