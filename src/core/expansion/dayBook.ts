import type { Occurrence } from '../types';
import type { ItemDays } from './itemDays';
import { compareOccurrences } from './occurrenceOrder';

/** An item that can only show on so few days is looked up by day; the others are asked each time. */
const FEW_DAYS = 12;
const MOST_ANSWERS = 512;

/**
 * What a set of items shows on each day. The answers are kept, and when some items change, those that hold
 * neither their old nor their new occurrences stay the very same lists.
 */
export class DayBook {
  private readonly items = new Map<string, ItemDays>();
  private readonly byDay = new Map<number, ItemDays[]>();
  private readonly lasting = new Set<ItemDays>();
  private readonly answers = new Map<number, readonly Occurrence[]>();

  /** Replaces the items of the given ids; those without a successor are gone. */
  replace(ids: ReadonlySet<string>, successors: ReadonlyMap<string, ItemDays>): void {
    const predecessors: ItemDays[] = [];
    for (const id of ids) {
      const item = this.items.get(id);
      if (!item) continue;
      predecessors.push(item);
      this.remove(id, item);
    }
    for (const [id, item] of successors) this.add(id, item);

    for (const [day, answer] of this.answers) {
      const before: Occurrence[] = [];
      for (const item of predecessors) item.addTo(before, day);
      const after: Occurrence[] = [];
      for (const item of successors.values()) item.addTo(after, day);
      if (before.length === 0 && after.length === 0) continue;
      const others = answer.filter(({ id }) => !ids.has(id));
      this.answers.set(day, others.concat(after).sort(compareOccurrences));
    }
  }

  on(day: number): readonly Occurrence[] {
    let answer = this.answers.get(day);
    if (!answer) {
      const shown: Occurrence[] = [];
      for (const item of this.byDay.get(day) ?? []) item.addTo(shown, day);
      for (const item of this.lasting) item.addTo(shown, day);
      answer = shown.sort(compareOccurrences);
      if (this.answers.size >= MOST_ANSWERS) this.answers.clear();
      this.answers.set(day, answer);
    }
    return answer;
  }

  private add(id: string, item: ItemDays): void {
    this.items.set(id, item);
    if (item.last - item.first >= FEW_DAYS) {
      this.lasting.add(item);
      return;
    }
    for (let day = item.first; day <= item.last; day++) {
      const others = this.byDay.get(day);
      if (others) others.push(item);
      else this.byDay.set(day, [item]);
    }
  }

  private remove(id: string, item: ItemDays): void {
    this.items.delete(id);
    if (this.lasting.delete(item)) return;
    for (let day = item.first; day <= item.last; day++) {
      const others = this.byDay.get(day)?.filter((other) => other !== item);
      if (others?.length) this.byDay.set(day, others);
      else this.byDay.delete(day);
    }
  }
}
