import type { Reading } from '../runs/reader';
import { readChange } from './changes';
import type { Context } from './clauseReader';
import { asks } from './questionWords';
import { isFeeling } from './talk';
import { isNameless, namedTimes, OCCASION, ON } from './targetText';
import { tidied } from './tidied';
import { readTimes } from './times/timeText';
import { SEAM } from './times/timeTokens';
import { EXCUSE, NO_WORK } from './withClause';
import { plain } from './wording';

/** What a piece has to do with a deletion or another change. */
export type PieceKind =
  /** Is one: "例会改到周五" */
  | 'deed'
  /** Is one of something that is said beside it: "都取消" */
  | 'bareDeed'
  /** Is one that leaves something out: "除了周四都取消" */
  | 'exceptDeed'
  /** Leaves something out: "周四除外", "周四的保留" */
  | 'except'
  /** Tells since when, or of which days: "从明天开始", "周二的" */
  | 'when'
  /** Names something: "例会" */
  | 'name'
  /** Says nothing: "好的" */
  | 'nothing'
  /** Is a matter of its own: "明天我要加班", "三点开会" */
  | 'other';

/** What people say between two pauses. */
export interface Piece {
  text: string;
  /** The pause behind it, with whatever is said meanwhile. */
  pause: string;
  kind: PieceKind;
  /** Whether a sentence begins or ends with it. */
  isFirst: boolean;
  isLast: boolean;
  /** Whether it names days, and not only those to which something goes. */
  isDated: boolean;
  /** Whether it names a part of the day, such as "早上". */
  isInPart: boolean;
  /** Whether it may tell why all else of its day is off: "周五出差". */
  isOccasion: boolean;
}

const MARK = '[，。；！、\\n,;!…—]|(?<!\\d)[:： \\u3000]+|[ \\u3000]+(?!\\d)';
const PAUSE = new RegExp(`((?:${MARK}|(?<=[，,、 ])(?:那个|嗯+|呃+|就是)(?=[，,、 ]))+)`);
export const hasPauses = (text: string): boolean => PAUSE.test(text);
const SENTENCE_END = /[。；！\n;!]/;
/** What is said before a pause without meaning anything. */
export const LINGERING = /(?<=..)(?:的话|[啊呢吧哦嘛呀]|(?<=开始|起)了)+$/;

/** "从下个月开始周三的" tells from when on and which. */
const SINCE = new RegExp(`从|${ON}的?`);
const FROM_THEN = new RegExp(`以后|${SINCE.source}`);
/** Whether something is said of all that comes from some day on. */
export const isSince = ({ text }: Piece): boolean => FROM_THEN.test(text);

/** Whether a text only tells since when, or of which days. */
const isWhen = (text: string, context: Context): boolean =>
  text
    .replace(/^[把将和跟]|^以后|以后$/g, '')
    .split(SINCE)
    .every((part) => part === '' || isNameless(part, context));

/** "好，取消" */
const AGREES = /^(?:(.)\1*|可以|当然|确[定认]|没错|知道|收到|明白|同意|算了|ok)[的了]*$/i;

const STAYS = /(?:保留|留着|留下|照常|照旧|不变|不动|正常|(?:不用?|别)(?:取消|删掉?|改|动))了?$/;
/** "这周停，下周正常" leaves nothing out. */
const GOES_ON = /^(?:下+(?:周|个?月)(?![一二三四五六日末])|[以之]?后)/;

/** What stays as it is: "周四的保留" belongs to the deed, while "瑜伽照常" needs no words. */
function staying(text: string, context: Context): PieceKind | undefined {
  const what = text.replace(STAYS, '');
  if (what === text) return undefined;
  const isDay = !GOES_ON.test(text) && isWhen(what, context) && namedTimes(what, context).isDateSaid;
  return isDay || /^(?:保留|留着|照常)$/.test(text) ? 'except' : 'other';
}

const EXCEPT = /(?<!扫)除了|除外$|^除.+外$/;
const DEED = /(?<![不别]|不用)(?:取消|删掉)|推迟|提前|[改挪][到成]|停掉?$|不[去来上]/;

function leftOut(text: string): PieceKind | undefined {
  if (!EXCEPT.test(text)) return undefined;
  if (DEED.test(text)) return 'exceptDeed';
  return text.includes('我') ? 'other' : 'except';
}

const ANYTHING = /事|安排|日程|行程|活动|计划|预约|提醒|闹钟|东西/;
const BARE = /^(?:[都全也就先]|全部)*(?:不[去来上开]了|停(?:掉|一次)?|取消|删掉)$/;

function changing(text: string, context: Context): PieceKind | undefined {
  const [deed] = readChange(text, context) ?? [];
  const isNamed = !deed || !('target' in deed) || deed.target.words !== '' || ANYTHING.test(text);
  if (isNamed && !BARE.test(text)) return deed && 'deed';
  // "明天三点开会，提前半小时" is about a reminder.
  return text.startsWith('提前') ? 'other' : 'bareDeed';
}

/** "周四的太极" names something, whatever words it holds. */
const IS_NAMED = /(?:[天周月号日]|周[一二三四五六末])的[^我]+(?<!了)$/;
/** "几何课", "复查" and "看牙" ask nothing, and "会议纪要" and "我的瑜伽" tell nothing. */
const IN_NAMES =
  /[我她他](?:们|[家爸妈]+)?的|太[极阳太]|[吉其]他|几何|错题|[想气]象|[理梦]想|[纪重主摘]要|心得|不[锈动]|[复检抽巡审]查|看(?=[病牙医诊展房戏球书电])|提前(?=[还班批])/g;
/** "明天我要加班，都取消" tells why, and "中午提醒我" is about what was said before it. */
const TELLS =
  /[我她他想要得没不太]|有[事变]|^临时|堵车|了$|下[雨雪]|停[水电]|来客|人[太很]?少|叫醒|提前.*提醒|提醒提前|(?<!的)闹钟|几|错|^(?:[别是说]|每人)|remind/;

/** "我得去医院，瑜伽课，取消" */
const HAS_TO = /我(?:想|要|得|需要|准备|打算)[^的]+$/;

function kindOf(said: string, text: string, context: Context): PieceKind {
  if (text === '' || AGREES.test(text)) return 'nothing';
  const words = text.replace(IN_NAMES, '');
  const except = staying(text, context) ?? leftOut(words);
  if (except) return except;
  const isNamed = IS_NAMED.test(text);
  const isTold = TELLS.test(words) && !isNamed;
  if (isWhen(text, context)) return isTold ? 'other' : 'when';
  const deed = changing(text, context);
  if (deed) return deed;
  const isReason = isTold || HAS_TO.test(said) || (!isNamed && (EXCUSE.test(text) || NO_WORK.test(text)));
  const isPlan = namedTimes(text, context).startMinute !== undefined && !text.includes('的');
  return isReason || isPlan || asks(words) || isFeeling(text) ? 'other' : 'name';
}

/** "改到周六" doesn't tell on which day that is. */
const GOAL = /[到成].*/s;

/** What a text says between its pauses. */
export function piecesOf(text: string, reading: Reading): Piece[] {
  const { today } = reading;
  // What was said before tells nothing of what a piece is.
  const alone = { ...reading, latest: undefined, proposed: undefined, shown: undefined, about: undefined };
  const parts = text.split(PAUSE);
  return parts.flatMap((said, index) => {
    if (index % 2 > 0) return [];
    const words = plain(tidied(said.replace(LINGERING, ''), today).replaceAll(SEAM, ''));
    const { isDateSaid, part } = readTimes(tidied(said.replace(GOAL, ''), today), reading);
    const [before = '。', pause = ''] = [parts[index - 1], parts[index + 1]];
    return {
      text: said,
      pause,
      kind: kindOf(said, words, { reading: alone, tasks: [] }),
      isFirst: SENTENCE_END.test(before),
      isLast: pause === '' || SENTENCE_END.test(pause),
      isDated: isDateSaid,
      isInPart: part !== undefined,
      isOccasion: isDateSaid && !IS_NAMED.test(words) && OCCASION.test(words),
    };
  });
}
