/*
 * Collects the figures of all benches and measures them one after another, printing each time and
 * its ratio to a yardstick. The benches only register their figures through `report`; nothing is
 * measured until all are collected. The import of `phonePackages.cjs` stands first, because it
 * changes how modules are found.
 */
import './phonePackages.cjs';
import { coreBench } from './core';
import { dataBench } from './data';
import { reminderBench } from './reminders';
import type { Figure, Report } from './report';
import { searchBench } from './search';
import { syncBench } from './sync';

const RUNS = 9;

/** The time of the least disturbed run: other work on the machine only ever adds to it. */
async function quickestTime({ run, prepare }: Pick<Figure, 'run' | 'prepare'>): Promise<number> {
  let quickest = Number.POSITIVE_INFINITY;
  const begun = performance.now();
  // At least three runs, at most nine; after the third, none starts once 20 seconds have passed,
  // preparation included.
  for (let index = 0; index < RUNS && (index < 3 || performance.now() - begun < 20_000); index++) {
    await prepare?.();
    const start = performance.now();
    await run();
    quickest = Math.min(quickest, performance.now() - start);
  }
  return quickest;
}

const milliseconds = (time: number): string => (time < 0.1 ? time.toFixed(4) : time.toFixed(1)).padStart(9);

/** The plain measure of this machine at this moment, when a figure has none of its own. */
const texts = JSON.stringify(
  Array.from({ length: 20_000 }, (_, index) => ({ id: index, title: `项目 ${index}` })),
);
const plainYardstick = () => JSON.parse(texts);

const figures: Figure[] = [];
const report: Report = (figure) => {
  figures.push(figure);
};
coreBench(report);
dataBench(report);
reminderBench(report);
searchBench(report);
syncBench(report);

console.log(`${'ms'.padStart(9)} ${'ratio'.padStart(9)}  limit`);
let missed = 0;
for (const figure of figures) {
  // Measured anew right before each figure, so both meet the machine in much the same state. With
  // 4 ms here and 12 ms for the figure, the ratio is 3.
  const yardstick = await quickestTime({ run: figure.yardstick ?? plainYardstick });
  const time = await quickestTime(figure);
  const ratio = time / yardstick;
  const over = figure.limit !== undefined && ratio > figure.limit;
  if (over) missed++;
  console.log(
    `${milliseconds(time)} ${ratio.toPrecision(3).padStart(9)}  ${String(figure.limit ?? '').padEnd(6)} ${figure.name}${over ? '  << over its limit' : ''}`,
  );
}
// Misses are only printed; they don't stop the remaining figures.
if (missed > 0) console.log(`${missed} over their limit`);
