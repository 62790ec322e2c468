import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createPanelStore, type PanelLayer } from '@/ui/panel/panelStore';
import { createPanelBackOut } from './panelBackOut';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

/** A panel whose pages do as told when they are asked to close. */
const panelWith = (...answers: ('close' | 'ask' | 'stay')[]) => {
  const store = createPanelStore();
  const change = (layer: PanelLayer, part: Partial<PanelLayer>) => store.set({ ...layer, ...part });
  const pages = answers.map((answer, index) => {
    const layer: PanelLayer = {
      id: Symbol('page'),
      key: `${index}`,
      title: '',
      open: true,
      node: null,
      asking: false,
      onExited: () => undefined,
      onBackKey: () => undefined,
      onBack: () => {
        asked.push(index);
        if (answer === 'close') change(layer, { open: false });
        if (answer === 'ask') change(layer, { asking: true });
      },
    };
    store.set(layer);
    return { keep: () => change(layer, {}), discard: () => store.remove(layer.id) };
  });
  const asked: number[] = [];
  return { asked, pages, backOut: createPanelBackOut(store) };
};

it('closes the pages from the top, then acts', () => {
  const action = vi.fn();
  const { asked, backOut } = panelWith('close', 'close', 'close');
  backOut.run(action);
  vi.advanceTimersByTime(10);
  expect(asked).toEqual([2, 1, 0]);
  expect(action).toHaveBeenCalledOnce();
});

it('waits for the answer to a page’s question, however long it takes', () => {
  const action = vi.fn();
  const { asked, pages, backOut } = panelWith('close', 'ask');
  backOut.run(action);
  vi.advanceTimersByTime(60_000);
  expect(action).not.toHaveBeenCalled();
  pages[1]?.discard();
  vi.advanceTimersByTime(10);
  expect(asked).toEqual([1, 0]);
  expect(action).toHaveBeenCalledOnce();
});

it('drops the action when the user keeps the page, or the page keeps still for a second', () => {
  const action = vi.fn();
  const asking = panelWith('ask');
  asking.backOut.run(action);
  asking.pages[0]?.keep();
  asking.pages[0]?.discard();
  vi.advanceTimersByTime(10);

  const still = panelWith('stay');
  still.backOut.run(action);
  vi.advanceTimersByTime(1000);
  still.pages[0]?.discard();
  vi.advanceTimersByTime(10);
  expect(action).not.toHaveBeenCalled();
});

it('a newer action takes the place of one that waits', () => {
  const [first, second] = [vi.fn(), vi.fn()];
  const { pages, backOut } = panelWith('ask');
  backOut.run(first);
  backOut.run(second);
  pages[0]?.discard();
  vi.advanceTimersByTime(10);
  expect([first, second].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
});
