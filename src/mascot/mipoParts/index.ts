export * from './animatedShapes';
export * from './Body';
export * from './Canvas';
export * from './card';
export * from './Face';
export * from './grid';
export * from './popStyle';
