import { expect, it } from 'vitest';
import { headerLayout } from './headerLayout';

it.each([
  [292, 200, 90, 40, 'full'],
  [291, 200, 90, 40, 'compact'],
  [181, 200, 90, 40, 'stacked'],
  [244, 200, 90, 0, 'full'],
])(
  'in a width of %i, titles of %i and %i with a subtitle of %i are shown %s',
  (width, full, compact, subtitle, form) => {
    expect(headerLayout(width, full, compact, subtitle)).toBe(form);
  },
);
