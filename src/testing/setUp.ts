import { setImmediate } from 'node:timers/promises';
import { cleanup, configure, getConfig } from '@testing-library/react';
import { afterEach, vi } from 'vitest';

// The class-name layer asks for it at load, and the light DOM has none.
if (!('CSSRuleList' in globalThis)) Object.assign(globalThis, { CSSRuleList: class {} });

vi.mock(
  'react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web',
  () => import('./animatedStyles'),
);

// What was found may be drawn a turn or two before its effects run; a user is never that fast.
const { asyncWrapper } = getConfig();
configure({
  // Only ends a search for what never comes, on a busy machine too.
  asyncUtilTimeout: 20_000,
  asyncWrapper: (work) =>
    asyncWrapper(async () => {
      const result = await work();
      await setImmediate();
      await setImmediate();
      return result;
    }),
});

afterEach(cleanup);
