import type { Scored } from './result';

/** Keeps the worst item on top; the children of place i are at 2i + 1 and 2i + 2. */
export class ResultHeap<R extends Scored> {
  private readonly items: R[] = [];

  get size(): number {
    return this.items.length;
  }

  peek(): R | undefined {
    return this.items[0];
  }

  add(item: R): void {
    this.items.push(item);
    this.up(this.items.length - 1, item);
  }

  /** Takes the worst item. */
  poll(): R | undefined {
    const top = this.items[0];
    const last = this.items.pop();
    if (last && this.items.length > 0) this.replaceTop(last);
    return top;
  }

  private score(place: number): number {
    return this.items[place]?._score ?? Number.POSITIVE_INFINITY;
  }

  private up(from: number, item: R): void {
    let place = from;
    while (place > 0) {
      const above = (place - 1) >> 1;
      const parent = this.items[above];
      if (!parent || item._score >= parent._score) break;
      this.items[place] = parent;
      place = above;
    }
    this.items[place] = item;
  }

  /** Puts an item in the place of the worst: the hole moves down to a leaf, then the item up from there. */
  replaceTop(item: R): void {
    let place = 0;
    while (true) {
      const left = 2 * place + 1;
      const smaller = this.score(left + 1) < this.score(left) ? left + 1 : left;
      const child = this.items[smaller];
      if (!child) break;
      this.items[place] = child;
      place = smaller;
    }
    this.up(place, item);
  }
}
