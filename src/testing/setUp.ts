import { cleanup } from '@testing-library/react';
import { afterEach, vi } from 'vitest';

// The class-name layer asks for it at load, and the light DOM has none.
if (!('CSSRuleList' in globalThis)) Object.assign(globalThis, { CSSRuleList: class {} });

vi.mock(
  'react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web',
  () => import('./animatedStyles'),
);

afterEach(cleanup);
