import { expect, it } from 'vitest';
import {
  currentOffset,
  searchTimeZones,
  timeZoneFor,
  timeZoneLabel,
  timeZoneOffsetLabel,
  timeZoneSections,
  withRecentZone,
} from './timeZones';

it.each([
  ['sao_paulo', 'America/Sao_Paulo'],
  ['São Paulo', 'America/Sao_Paulo'],
  ['CST', 'Asia/Shanghai'],
  ['全球', 'UTC'],
])('a search for %s finds %s', (query, zone) => {
  expect(searchTimeZones(query).map(({ name }) => name)).toContain(zone);
});

it('knows a zone by its other names, and shows one that it does not know as it is', () => {
  expect(timeZoneFor('Asia/Chongqing')?.name).toBe('Asia/Shanghai');
  expect(timeZoneLabel('Asia/Chongqing')).toBe('Shanghai · China');
  expect(timeZoneLabel('Etc/Some_Zone')).toBe('Etc/Some Zone');
});

it.each([
  [0, 'GMT+00:00'],
  [330, 'GMT+05:30'],
  [-210, 'GMT-03:30'],
])('writes an offset of %i as %s', (offset, label) => {
  expect(timeZoneOffsetLabel(offset)).toBe(label);
});

it('knows how far a zone is from UTC where the phone does', () => {
  expect(['Asia/Kolkata', 'America/Phoenix', 'UTC', 'Nowhere/City'].map(currentOffset)).toEqual([
    330,
    -420,
    0,
    undefined,
  ]);
});

it('offers every zone once', () => {
  const sections = timeZoneSections('Asia/Shanghai', ['Asia/Tokyo', 'Asia/Shanghai'], 'Asia/Chongqing');
  expect(sections.map(({ kind, zones }) => [kind, zones.length])).toEqual([
    ['device', 1],
    ['recent', 1],
    ['common', 13],
  ]);
});

it('remembers the last five zones', () => {
  expect(withRecentZone(['a', 'b', 'c', 'd', 'e'], 'f')).toEqual(['f', 'a', 'b', 'c', 'd']);
  expect(withRecentZone(['a', 'b'], 'b')).toEqual(['b', 'a']);
});
