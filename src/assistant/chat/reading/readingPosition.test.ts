import { beforeEach, expect, it } from 'vitest';
import { createReadingPosition, type ReadingInputs, type ReadingMemory, TURN_GAP } from './readingPosition';

const WINDOW = 600;

let memory: ReadingMemory;
beforeEach(() => {
  memory = new Map();
});

/** A chat on the screen: its turns have heights, and it reports sizes one after the other as a phone does. */
function openChat(conversationId = 'conversation') {
  const scrolled: { y: number; animated: boolean }[] = [];
  let y = 0;
  let turns: { id: string; height: number }[] = [];
  const report = () => {
    const list = turns.reduce((sum, { height }) => sum + height + TURN_GAP, -TURN_GAP);
    reading.onMetrics({ y, viewport: WINDOW, content: Math.max(WINDOW, 32 + list + reading.snapshot()) });
  };
  const reading = createReadingPosition((to, animated) => {
    scrolled.push({ y: to, animated });
    y = to;
    report();
  }, memory);
  const layOut = () => {
    reading.onListLayout(
      0,
      turns.reduce((sum, { height }) => sum + height + TURN_GAP, -TURN_GAP),
    );
    report();
    report(); // the blank space has been drawn
    for (const { id, height } of turns) reading.onTurnLayout(id, height);
    report();
    report();
  };
  report();
  return {
    scrolled,
    reading,
    /** Draws turns of these heights: "u…" is the user's, "a…" the assistant's. */
    show(heights: Record<string, number>, more: Partial<ReadingInputs> = {}) {
      turns = Object.entries(heights).map(([id, height]) => ({ id, height }));
      const last = (role: string) => turns.filter(({ id }) => id.startsWith(role)).at(-1)?.id;
      const turnIds = Object.keys(heights);
      reading.follow({
        turnIds,
        conversationId,
        anchorId: last('u'),
        replyId: last('saved') ?? last('a'),
        reduced: false,
        ...more,
      });
      layOut();
    },
    scroll(to: number) {
      y = to;
      report();
    },
  };
}

/** With the gaps each turn takes a hundred or seven hundred points. */
const long = { u1: 80, a1: 680, u2: 80, a2: 680 };

it('opens on the last reply, and the next time where it was left', () => {
  const first = openChat();
  first.show(long);
  expect(first.scrolled).toEqual([{ y: 8 + 900 - 12, animated: false }]);
  first.scroll(300);

  const second = openChat();
  second.show(long);
  expect(second.scrolled).toEqual([{ y: 300, animated: false }]);

  const third = openChat();
  third.show({ ...long, u3: 80, a3: 880 });
  expect(third.scrolled).toEqual([{ y: 8 + 1700 - 12, animated: false }]);
});

it('leaves what is read in its place when earlier turns come in above it', () => {
  const chat = openChat();
  chat.show({ u2: 80, a2: 680 }, { hasEarlier: true });
  chat.scroll(50);
  chat.show(long);
  expect(chat.scrolled.at(-1)).toEqual({ y: 50 + 800, animated: false });

  const again = openChat();
  again.show({ u2: 80, a2: 680 }, { hasEarlier: true });
  expect(again.scrolled).toEqual([{ y: 50, animated: false }]);
  again.scroll(20);
  again.show(long);
  again.scroll(300);

  const further = openChat();
  further.show({ u2: 80, a2: 680 }, { hasEarlier: true });
  expect(further.scrolled).toEqual([]);
  further.show(long);
  expect(further.scrolled.at(-1)).toEqual({ y: 300, animated: false });
});

it('opens a long chat where it was left, before the turns around that place are drawn', () => {
  const chat = openChat();
  chat.show(long);
  chat.scroll(300);
  const again = openChat();
  expect(again.reading.leftAt('conversation', 'a2')).toBe('a1');
  expect(again.reading.leftAt('conversation', 'a3')).toBeUndefined();
  again.show({ a1: 680 }, { replyId: 'a2', hasEarlier: true, hasLater: true });
  expect(again.scrolled).toEqual([]);
  again.show({ a1: 680, u2: 80, a2: 680 }, { hasEarlier: true });
  expect(again.scrolled).toEqual([{ y: 200, animated: false }]);
  again.show(long);
  expect(again.scrolled.at(-1)).toEqual({ y: 300, animated: false });
});

it('lets the sent message stand at the top, however little follows it', () => {
  const chat = openChat();
  chat.show({ u1: 80, a1: 180 });
  expect(chat.scrolled).toEqual([]);
  chat.show({ u1: 80, a1: 180, u2: 80 }, { sentId: 'u2' });
  expect(chat.scrolled).toEqual([{ y: 8 + 300 - 12, animated: true }]);
  const space = chat.reading.snapshot();
  chat.show({ u1: 80, a1: 180, u2: 80, a2: 130 }, { freshReplyId: 'a2' });
  expect(chat.reading.snapshot()).toBe(space - 150);
  expect(chat.scrolled).toHaveLength(1);
  expect(memory.get('conversation')).toEqual({ top: { turnId: 'a1', offset: 188 }, seen: 'a2' });
});

it('keeps the sent message at the top when the question above it shrinks', () => {
  const chat = openChat();
  chat.show({ u1: 80, a1: 280 });
  chat.show({ u1: 80, a1: 180, u2: 80 }, { sentId: 'u2' });
  expect(chat.scrolled).toEqual([{ y: 8 + 300 - 12, animated: true }]);
});

it('shows what was saved, as far down as the chat goes', () => {
  const chat = openChat();
  chat.show(long);
  chat.show({ ...long, 'saved:1': 280 });
  const end = 32 + 1880 - WINDOW;
  expect(chat.scrolled.at(-1)).toEqual({ y: end, animated: true });
});

it('a reply that came while the user read elsewhere counts as seen once it is in view', () => {
  const chat = openChat();
  chat.show(long);
  chat.scroll(0);
  chat.show({ ...long, u3: 80, a3: 880 }, { freshReplyId: 'a3' });
  expect(memory.get('conversation')?.seen).toBe('a2');
  chat.scroll(8 + 1700 - WINDOW + 59);
  expect(memory.get('conversation')?.seen).toBe('a2');
  chat.scroll(8 + 1700 - WINDOW + 60);
  expect(memory.get('conversation')?.seen).toBe('a3');
});

it('moves at once where motion is reduced', () => {
  const chat = openChat();
  chat.show(long);
  chat.show({ ...long, u3: 80 }, { sentId: 'u3', reduced: true });
  expect(chat.scrolled.at(-1)).toEqual({ y: 8 + 1600 - 12, animated: false });
});
