import { addDays, type DateKey, dayDifference } from '@/core';
import { rubberBand } from '../calendar/calendarMotion';

// Dragging towards the end edge reveals earlier days: a positive distance yields a negative number of days.

/** Days rendered beyond each end of the strip's window. */
export const STRIP_BUFFER_DAYS = 28;

/** How much of its velocity a glide keeps from one millisecond to the next. */
const GLIDE_RATE = 0.99;

const FLICK_DISTANCE = 18;
const FLICK_VELOCITY = 650;

const clamp = (value: number, limit: number): number => {
  'worklet';
  return Math.max(-limit, Math.min(limit, value));
};

/** The whole days by which a release moves the strip, its momentum included. */
export function inertialStripDays(
  distance: number,
  velocity: number,
  cellSize: number,
  maxDays: number,
  reducedMotion = false,
): number {
  'worklet';
  const momentum = reducedMotion ? 0 : ((velocity / 1000) * GLIDE_RATE) / (1 - GLIDE_RATE);
  const units = Math.round((distance + momentum) / Math.max(1, cellSize));
  return units === 0 ? 0 : -clamp(units, maxDays);
}

/** A drag that grows ever heavier beyond its limit and never gets the whole extent further. */
export function resistStripDrag(distance: number, limit: number, extent: number): number {
  'worklet';
  const overshoot = Math.max(0, Math.abs(distance) - limit);
  if (overshoot === 0) return distance;
  return Math.sign(distance) * (limit + rubberBand(overshoot, extent));
}

/** The whole days by which a released swipe moves a pager; a flick moves on to the next whole day. */
export function swipeDays(
  offset: number,
  velocity: number,
  dayWidth: number,
  maxDays = 3,
  gestureDistance = offset,
): number {
  'worklet';
  const position = offset / Math.max(1, dayWidth);
  let index = Math.round(position);
  if (Math.abs(gestureDistance) >= FLICK_DISTANCE && Math.abs(velocity) >= FLICK_VELOCITY) {
    index = velocity > 0 ? Math.max(index, Math.ceil(position)) : Math.min(index, Math.floor(position));
  }
  return index === 0 ? 0 : -clamp(index, maxDays);
}

/** The first day of the window moved only as far as needed to hold the date. */
export function revealStripDate(first: DateKey, date: DateKey, count = 7): DateKey {
  const distance = dayDifference(first, date);
  if (distance < 0) return date;
  return distance >= count ? addDays(date, 1 - count) : first;
}

/** Consecutive days with the date in their middle; of an even number, in the later half. */
export const centeredDates = (date: DateKey, length: number): DateKey[] =>
  Array.from({ length }, (_, index) => addDays(date, index - Math.floor(length / 2)));
