/*
 * Checks the gallery samples against the code that has to accept them. The first test runs the
 * browse samples with filled and with empty stores; the second parses rows and blocks with the
 * app's schemas and puts the sample proposal through the review. A sample edited into a shape that
 * the schemas refuse fails here.
 */
import { expect, it } from 'vitest';
import { emptyReview, reconcileReview } from '@/assistant';
import { day, event, reminder } from '@/core/testItems';
import { b2BlockSchema, b2CardSchema } from '@/data/schemas';
import { browseSamples } from './browse/browseSamples';
import { continuitySamples, sampleProposal } from './continuity/continuitySamples';
import { agendaScenarios, freeTime, lunchChoice } from './replies/agendaSamples';
import { memoryNotes } from './replies/memorySamples';
import { seriesCards } from './replies/stat';
import { summaries } from './replies/summarySamples';

/**
 * Must stay the same day as the one in browseSamples, or the own reminder would not be found among
 * that day's items.
 */
const date = '2026-10-19';

it('shows a crowded day beside the own linked reminder', () => {
  const events = [event({ date }), reminder({ date, linkedEventId: 'event', startMinute: 500 })];
  const stored = [day(), day({ id: 'photo', photoUri: 'photo.jpg', blur: 4, overlay: 0.2 })];
  // Work stands second, so the look-up by name and the evening run's second category both give the
  // same id.
  const categories = [
    { id: 'home', name: 'Home' },
    { id: 'work', name: 'Work' },
  ];
  const samples = browseSamples({ categories, events, days: stored }, 'Asia/Tokyo');
  // Five single items and eight later ones make 13.
  expect(samples.items.map(({ categoryId }) => categoryId)).toEqual(Array(13).fill('work'));
  expect(samples.dense).toHaveLength(12);
  expect(samples.linked?.id).toBe('reminder');
  expect(samples.days.map(({ photoUri, blur }) => [photoUri, blur])).toEqual([
    [null, 0],
    [null, 0],
    ['photo.jpg', 4],
  ]);
  // Empty stores must give null or undefined values rather than throw.
  const bare = browseSamples({ categories: [], events: [], days: [] }, 'Asia/Tokyo');
  expect([bare.items[0]?.categoryId, bare.days[2]?.photoUri, bare.linked]).toEqual([null, null, undefined]);
});

it('has samples that the assistant could have sent', () => {
  const cards = [...continuitySamples.rows, ...seriesCards.values()];
  for (const card of cards) expect(() => b2CardSchema.parse(card)).not.toThrow();
  const agendas = [...agendaScenarios.values()].map(({ block }) => block);
  const blocks = [...agendas, lunchChoice, freeTime, ...summaries.values(), ...memoryNotes.values()];
  for (const block of blocks) expect(() => b2BlockSchema.parse(block)).not.toThrow();
  const review = reconcileReview(emptyReview, sampleProposal());
  // The proposal's change starts out selected, with an empty list of checks; its id comes from
  // sampleProposal.
  expect(review).toMatchObject({ selected: { 'all-day-create': true }, checks: { 'all-day-create': [] } });
});
