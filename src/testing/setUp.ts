import { cleanup } from '@testing-library/react';
import { afterEach } from 'vitest';

// The class-name layer asks for it at load, and the light DOM has none.
if (!('CSSRuleList' in globalThis)) Object.assign(globalThis, { CSSRuleList: class {} });

afterEach(cleanup);
