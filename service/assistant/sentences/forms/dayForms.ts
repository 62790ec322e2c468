import type { Forms } from './inForm';

/** Days and months. */
export const dayForms: Forms = [
  [/今明两天/g, '今天到明天'],
  [/明后两天/g, '明天到后天'],
  [/元月(?=.{1,3}[日号])/g, '1月'],
  [/(?<=[今明去]年)年(?=[底末]|初(?! ?[一二三四五六七八九十]))/g, ''],
];
