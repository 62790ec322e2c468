import { createRequire } from 'node:module';

const load = createRequire(import.meta.url);
const styleSheet = 'react-native-web/dist/cjs/exports/StyleSheet';

// Stands in for the module by which the animation library finds these functions of the browser's build:
// it asks for them in a way that fails outside the app's own bundler.
export const createReactDOMStyle: unknown = load(`${styleSheet}/compiler/createReactDOMStyle`);
export const { createTransformValue, createTextShadowValue } = load(`${styleSheet}/preprocess`);
