import './phonePackages.cjs';
import { coreBench } from './core';
import { dataBench } from './data';
import { reminderBench } from './reminders';
import type { Figure, Report } from './report';
import { searchBench } from './search';
import { syncBench } from './sync';

const RUNS = 9;

async function medianTime({ run, prepare }: Pick<Figure, 'run' | 'prepare'>): Promise<number> {
  const times: number[] = [];
  const begun = performance.now();
  for (let index = 0; index < RUNS && (index < 3 || performance.now() - begun < 20_000); index++) {
    await prepare?.();
    const start = performance.now();
    await run();
    times.push(performance.now() - start);
  }
  times.sort((a, b) => a - b);
  return times[Math.floor(times.length / 2)] ?? 0;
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
  const yardstick = await medianTime({ run: figure.yardstick ?? plainYardstick });
  const time = await medianTime(figure);
  const ratio = time / yardstick;
  const over = figure.limit !== undefined && ratio > figure.limit;
  if (over) missed++;
  console.log(
    `${milliseconds(time)} ${ratio.toPrecision(3).padStart(9)}  ${String(figure.limit ?? '').padEnd(6)} ${figure.name}${over ? '  << over its limit' : ''}`,
  );
}
if (missed > 0) console.log(`${missed} over their limit`);
