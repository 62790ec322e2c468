import { expect, it } from 'vitest';
import { cardBox, dismissButton, nextStep, overlayShape, type SheetForm, surfaceOf } from './sheetLayout';

const plain: SheetForm = { fullScreen: false, push: false, card: false, embedded: false };
const nowhere = { inPanel: false, inCard: false };

it.each<[string, Partial<SheetForm>, Partial<typeof nowhere>, string]>([
  ['a card in the panel', { card: true }, { inPanel: true }, 'panel'],
  ['a full screen in the panel', { fullScreen: true }, { inPanel: true }, 'overlay'],
  ['a pushed page in a card in the panel', { push: true }, { inPanel: true, inCard: true }, 'cardPage'],
  ['a plain sheet in a card', {}, { inCard: true }, 'overlay'],
  ['an embedded sheet', { embedded: 'tab' }, { inPanel: true }, 'embedded'],
])('%s', (_name, form, place, surface) => {
  expect(surfaceOf({ ...plain, ...form }, { ...nowhere, ...place })).toBe(surface);
});

it('a plain sheet is a dialog in a large window', () => {
  expect([overlayShape(plain, 'compact'), overlayShape(plain, 'regular')]).toEqual(['bottom', 'dialog']);
});

it.each<[string, Partial<SheetForm> & { backMode?: 'back' | 'close'; confirmation?: boolean }, string]>([
  ['a bottom sheet', {}, 'close'],
  ['a question', { confirmation: true }, 'none'],
  ['a bottom sheet with a way back', { backMode: 'back' }, 'none'],
  ['a card', { card: true }, 'close'],
  ['a card with a way back', { card: true, backMode: 'back' }, 'back'],
  ['a pushed page', { push: true }, 'back'],
  ['a full screen', { fullScreen: true }, 'leave'],
])('the button of %s', (_name, form, button) => {
  expect(dismissButton({ ...plain, confirmation: false, ...form })).toBe(button);
});

it('a card fits the window', () => {
  expect(cardBox('large', { width: 1024, height: 768 })).toEqual({ width: 720, height: 688 });
  expect(cardBox('large', { width: 700, height: 700 })).toEqual({ width: 652, height: 620 });
});

it('new content comes from where its depth says', () => {
  const first = { key: 'a', depth: 0, direction: 0 };
  const second = nextStep(first, 'b', 2);
  expect(second.direction).toBe(1);
  expect(nextStep(second, 'c', 1).direction).toBe(-1);
  expect(nextStep(first, 'a', 3)).toBe(first);
});
