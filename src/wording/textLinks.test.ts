import { expect, it } from 'vitest';
import { fallbackDirections, linkParts, locationParts } from './textLinks';

it.each([
  ['会议链接 https://meet.example.com/a。请准时', ['https://meet.example.com/a']],
  ['见 https://a.cn/x. 谢谢', ['https://a.cn/x']],
  ['（https://a.cn/x）和(https://b.cn/y)', ['https://a.cn/x', 'https://b.cn/y']],
  ['https://a.cn/wiki_(b)', ['https://a.cn/wiki_(b)']],
  ['https://a.cn/b)]', ['https://a.cn/b)']],
  ['HTTPS://A.CN/x', ['HTTPS://A.CN/x']],
  ['http://localhost/x https://.cn https://user@a.cn http://', []],
  ['', []],
])('finds the links of "%s"', (text, links) => {
  const parts = linkParts(text);
  expect(parts.flatMap(({ url }) => url ?? [])).toEqual(links);
  expect(parts.map((part) => part.text).join('')).toBe(text);
});

it.each([
  ['https://a.cn/x', '', 1],
  ['会议室 3 · https://a.cn/x', '会议室 3', 1],
  ['一楼： https://a.cn/x ，左转', '一楼 · 左转', 1],
  [' 三里屯 / 太古里 ', '三里屯 / 太古里', 0],
])('parts the place of "%s" from its links', (location, place, count) => {
  const parts = locationParts(location);
  expect([parts.place, parts.links.length]).toEqual([place, count]);
});

it('writes a place into the address of its directions', () => {
  expect(fallbackDirections('A 座')).toBe('geo:0,0?q=A%20%E5%BA%A7');
});
