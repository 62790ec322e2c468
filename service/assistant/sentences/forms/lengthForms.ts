import { NUMBER, readNumber, SPAN, WEEKDAY } from '../times/numbers';
import type { Forms } from './inForm';

/** Where a length of time ends that is typed in letters: "24h便利店" is a shop. */
const ENDS = '(?=$|[，。；！）)]| (?![A-Za-z])|[后前]|左右|提醒|\\d+ ?m)';
const REMINDS = '(?:提醒|[叫喊]我|通知我|告诉我|提示我)';

/** Lengths of time, and how long before something people want to be reminded. */
export const lengthForms: Forms = [
  [new RegExp(`钟头|(?<=个半|半个|(?!一)(?<![买送修换挂])${NUMBER}个)钟(?![头表摆楼点])`, 'g'), '小时'],
  [
    new RegExp(
      `俩(?=个?(?:小时(?!候)|分钟|天(?![天黑亮冷热气])|周(?!${WEEKDAY}|[1-7末])|月(?![底初末中])))`,
      'g',
    ),
    '两',
  ],
  [new RegExp(`(?<![A-Za-z\\d.:])(\\d+(?:\\.\\d+)?) ?(?:hours?|hrs?|h)${ENDS}`, 'gi'), '$1小时'],
  [new RegExp(`(?<![A-Za-z\\d.:])(\\d+) ?(?:minutes?|mins?)${ENDS}`, 'gi'), '$1分钟'],
  [new RegExp(`(${NUMBER})个?小时半(?!价)`, 'g'), '$1个半小时'],
  // "三点两小时" is at three, for two hours.
  [
    new RegExp(`(?<=^|[，长约要过前])(${NUMBER})点[五5]个?(?=小时)`, 'g'),
    (_, whole = '') => `${readNumber(whole)}.5`,
  ],
  [
    new RegExp(`(?<![.\\d])(${NUMBER})个?小时[零又]?(${NUMBER})分钟?`, 'g'),
    (_, hours = '', minutes = '') => `${readNumber(hours) * 60 + readNumber(minutes)}分钟`,
  ],
  [new RegExp(`(?<=^|[，（(长约前])(${NUMBER})分(?=$|[，。；！）)]|[后前]|左右|提醒)`, 'g'), '$1分钟'],
  [new RegExp(`(?<=提前${NUMBER})日(?![子出落程])`, 'g'), '天'],
  // "早半小时提醒我" and "还有半小时的时候提醒我"
  [new RegExp(`(?<=^|[，。；])早(?=${SPAN}${REMINDS})`, 'g'), '提前'],
  [new RegExp(`(?<=^|[，。；])(?:离[^，。；]{1,8})?还有(${SPAN})(?:的?时候?)?(?=${REMINDS})`, 'g'), '提前$1'],
  [new RegExp(`(?<=提前${SPAN}|${SPAN}前)(?:告诉|提示)我`, 'g'), '提醒我'],
  [new RegExp(`(?<=提前${SPAN}提醒[^，。；]{0,5}，)(?=${SPAN}再?提醒)`, 'g'), '提前'],
  [new RegExp(`提早(?=${SPAN}|提醒|到)`, 'g'), '提前'],
];
