import type { Result } from './result';
import { DEFAULT_THRESHOLD, normalisedScore } from './scores';

/** Makes one matched run into a piece of the caller's own; the runs are numbered from 0. */
export type Mark<P> = (run: string, index: number) => P;

/** The matched positions as runs from a first position up to, not including, an end. */
function matchedRuns(result: Result, threshold: number): [start: number, end: number][] {
  const best = result._bestKeyScore;
  if (best !== undefined && normalisedScore(result._score) < normalisedScore(best) * threshold) return [];
  const runs: [number, number][] = [];
  for (const position of result.indexes) {
    const last = runs.at(-1);
    if (last?.[1] === position) last[1]++;
    else runs.push([position, position + 1]);
  }
  return runs;
}

/**
 * The text of a result with its matched runs marked: «<b>a</b> <b>b</b>».
 * A function in place of `open` gives a list of pieces, plain text and marked runs in turn.
 */
export function highlight(result: Result, open?: string, close?: string, threshold?: number): string;
export function highlight<P>(
  result: Result,
  open: Mark<P>,
  close?: string,
  threshold?: number,
): (string | P)[];
export function highlight<P>(
  result: Result,
  open: string | Mark<P> = '<b>',
  close = '</b>',
  threshold = DEFAULT_THRESHOLD,
): string | (string | P)[] {
  const { target } = result;
  const pieces: (string | P)[] = [];
  let plainFrom = 0;
  matchedRuns(result, threshold).forEach(([start, end], index) => {
    const run = target.slice(start, end);
    pieces.push(target.slice(plainFrom, start));
    pieces.push(typeof open === 'function' ? open(run, index) : open + run + close);
    plainFrom = end;
  });
  pieces.push(target.slice(plainFrom));
  return typeof open === 'function' ? pieces : pieces.join('');
}
