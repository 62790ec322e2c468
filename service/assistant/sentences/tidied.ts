import { NUMBER } from './numbers';

const HAN_OR_DIGIT = '[\\u4e00-\\u9fff\\d]';
const WEEK = '周|星期|礼拜';
const WEEKDAY = '[一二三四五六日天]';
const COUNTED = '[个点位号日月天名家次人条件块]';

/** What people write in more than one way, with the one that the readers know. In this order. */
const forms: readonly [RegExp, string | ((...groups: string[]) => string)][] = [
  // A greeting before a request asks for nothing.
  [
    /^(?:(?:你好|您好|嗨|哈喽|在吗|hi|hello|早安|(?:早上|上午|中午|下午|晚上)好)[呀啊哦]?[，,。！!～~？? ]+)+(?=.)/i,
    '',
  ],
  [/[０-９]/g, (digit = '') => String.fromCharCode(digit.charCodeAt(0) - 0xfee0)],
  [/(?<=\d)：(?=\d)/g, ':'],
  [/[～〜－]/g, '~'],
  [new RegExp(`(?<=${HAN_OR_DIGIT}|[，。、；：]) +(?=${HAN_OR_DIGIT})`, 'g'), ''],
  [new RegExp(`[（(](?:${WEEK})${WEEKDAY}[)）]`, 'g'), ''],

  [/(?<=[今明去]年)年(?=[底末初])/g, ''],

  // How many people come belongs to what they come for.
  [
    new RegExp(
      `[，,](?=(?:大概|大约|差不多|一共|总共|约)?${NUMBER}[来多几]?[个位]人(?:左右)?(?:[，,。]|$))`,
      'g',
    ),
    '',
  ],

  // Words that are often typed for others that sound the same.
  [/[名民]天/g, '明天'],
  [/([上下])五(?=[\d一二两三四五六七八九十]+[点:])/g, '$1午'],
  [/取销|曲消/g, '取消'],
  [/[提题][型醒行](?=我)/g, '提醒'],

  // "看下下周" is a look at next week.
  [/[看查说]下(?=下[周个星礼月])/g, '看看'],
  // "2到4点" is "2点到4点", "两三点" is two at the earliest.
  [new RegExp(`(?<![\\d:.点月号日])(${NUMBER})(到|至|-|–|—|~)(?=${NUMBER}点)`, 'g'), '$1点$2'],
  [/([一两二三四五六七八])[两二三四五六七八九](?=点)/g, '$1'],
  [
    /(\d{1,2}(?::\d\d)?) ?([ap])\.?m\b\.?/gi,
    (_, time = '', half = '') =>
      `${half.toLowerCase() === 'a' ? '上午' : '下午'}${time}${time.includes(':') ? '' : '点'}`,
  ],
  // "周一、三、五" are three days.
  [
    new RegExp(`(${WEEK})(${WEEKDAY}(?:[、和]${WEEKDAY}(?!${COUNTED}))+)`, 'g'),
    (_, week = '', days = '') => week + days.replace(/[、和]/g, (joint) => joint + week),
  ],
];

/** One form for what people type and dictate. */
export const tidied = (text: string): string =>
  forms
    .reduce(
      (words, [form, known]) =>
        typeof known === 'string' ? words.replace(form, known) : words.replace(form, known),
      text,
    )
    .trim();
