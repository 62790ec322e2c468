import { expect, it, vi } from 'vitest';
import { createClosingSheets } from './closingSheets';
import { exitStep } from './exitStep';
import { createSheetLife } from './sheetLife';

const setUp = (closing = createClosingSheets(), platform = 'android') => {
  const life = createSheetLife(closing, platform);
  const onExited = vi.fn();
  const wish = (open: boolean) =>
    life.follow({ open, surface: 'overlay', topLevel: true, onFinished: onExited });
  return { life, onExited, wish, isShown: () => life.snapshot().shown };
};

const shown = (closing = createClosingSheets(), platform?: string) => {
  const sheet = setUp(closing, platform);
  sheet.wish(true);
  sheet.life.come(true);
  return sheet;
};

it.each([
  [true, 1, 'ios', 'overlay', 'stay'],
  [false, 1, 'ios', 'overlay', 'wait-for-children'],
  [false, 0, 'ios', 'overlay', 'hide-then-wait-native'],
  [false, 0, 'ios', 'card', 'finish'],
  [false, 0, 'android', 'overlay', 'finish'],
] as const)('open %s, %i children, %s, %s: %s', (open, childrenOnScreen, platform, surface, step) => {
  expect(exitStep({ open, childrenOnScreen, platform, surface })).toBe(step);
});

it('a sheet opens only once the one that closes has gone', () => {
  const closing = createClosingSheets();
  const first = shown(closing);
  const second = setUp(closing);
  first.wish(false);
  second.wish(true);
  second.life.come(true);
  expect(second.isShown()).toBe(false);
  first.life.exit();
  expect([first.isShown(), second.isShown()]).toEqual([false, true]);
  expect(first.onExited).toHaveBeenCalledOnce();
});

it('a waiting sheet that gave up, or one whose owner took it away, holds nobody back', () => {
  const closing = createClosingSheets();
  const first = shown(closing);
  const second = setUp(closing);
  first.wish(false);
  second.life.come(true)();
  first.life.end();
  expect(second.isShown()).toBe(false);
  expect(closing.holdsOther(second.life.id)).toBe(false);
});

it('reopened on its way out, a sheet stays and reports nothing', () => {
  const { life, wish, onExited, isShown } = shown();
  wish(false);
  wish(true);
  life.exit();
  expect(isShown()).toBe(true);
  expect(onExited).not.toHaveBeenCalled();
});

it('a closed sheet leaves after the sheet opened from it, and tells its owner once', () => {
  const { life, wish, onExited, isShown } = shown();
  const question = Symbol('question');
  life.reportChild(question, true);
  wish(false);
  life.exit();
  expect(isShown()).toBe(true);
  life.reportChild(question, false);
  life.exit();
  expect(isShown()).toBe(false);
  expect(onExited).toHaveBeenCalledOnce();
});

it('where windows report their end, a hidden sheet finishes with the report or after a second', () => {
  vi.useFakeTimers();
  const { life, wish, onExited } = shown(createClosingSheets(), 'ios');
  wish(false);
  life.exit();
  expect(life.snapshot()).toMatchObject({ shown: false, awaitsDismissal: true });
  expect(onExited).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1000);
  life.dismissed();
  expect(onExited).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
