import { DAY_MINUTES, dayKey } from '../clock/dateKeys';
import type { Occurrence } from '../types';
import type { ItemOccurrences, Placement } from './placements';

/** Adds an occurrence as a day shows it, when it reaches that day. */
function addShown(shown: Occurrence[], { occurrence, day: first, end }: Placement, day: number): void {
  if (day <= first) {
    if (day === first) shown.push(occurrence);
    return;
  }
  const left = end - (day - first) * DAY_MINUTES;
  if (left <= 0) return;
  const displayDuration = occurrence.allDay ? DAY_MINUTES : Math.min(left, DAY_MINUTES);
  const display = {
    displayDate: dayKey(day),
    displayContinued: true,
    displayStartMinute: 0,
    displayDuration,
  };
  shown.push({ ...occurrence, ...display });
}

/** As many days as a number has bits. */
const WINDOW = 32;
const EVERY_DAY = -1;
const UNSEEN = Number.POSITIVE_INFINITY;

/**
 * What one item shows on the days of a clock: its own, or another on which `placed` puts its occurrences.
 * Those that a day shows begin on the own clock at most `before` days earlier and `after` days later.
 */
export class ItemDays {
  /** Nothing is shown before the first or after the last day. */
  readonly first: number;
  readonly last: number;
  /**
   * The own days on which an occurrence may begin, one bit each, from `from` on: most items are idle on most
   * days.
   */
  private busy = EVERY_DAY;
  private from = 0;

  constructor(
    private readonly occurrences: ItemOccurrences,
    private readonly before = occurrences.reach,
    private readonly after = 0,
    private readonly placed: Pick<ItemOccurrences, 'startingOn'> = occurrences,
  ) {
    this.first = occurrences.first - after;
    this.last = occurrences.last + before;
    if (before + after < WINDOW) this.from = UNSEEN;
  }

  addTo(shown: Occurrence[], day: number, keepMissing = false): void {
    if (day < this.first || day > this.last) return;
    const earliest = day - this.before;
    const latest = day + this.after;
    if (this.before + this.after < WINDOW) {
      if (latest >= this.from + WINDOW || this.from === UNSEEN) this.look(earliest);
      // Who goes back a day usually goes back further.
      else if (earliest < this.from) this.look(latest - WINDOW + 1);
    }
    if (this.busy === 0) return;
    for (let ownDay = earliest; ownDay <= latest; ownDay++) {
      if ((this.busy & (1 << (ownDay - this.from))) === 0) continue;
      for (const placement of this.placed.startingOn(ownDay)) {
        if (keepMissing || !placement.missing) addShown(shown, placement, day);
      }
    }
  }

  private look(from: number): void {
    const last = from + WINDOW - 1;
    this.from = from;
    this.busy = 0;
    let day = this.occurrences.next(from, last);
    while (day <= last) {
      this.busy |= 1 << (day - from);
      day = this.occurrences.next(day + 1, last);
    }
  }
}
