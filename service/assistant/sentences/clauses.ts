import { findTime } from './clockTimes';
import { findDate } from './dates';

const breaks = /[，。；！\n;!]+|,(?!\d)|(?<=[？?])|(?:然后|另外|接着)(?=.)/;

/** A change has two times in one clause: the old and the new one. */
const isChange = /[把将改挪移推延换调]|取消/;

/** Where another request begins in a clause that people said in one breath: at its next date or time. */
function nextRequest(clause: string): number {
  const time = findTime(clause);
  if (!time) return -1;
  const start = time.index + time.length;
  const rest = clause.slice(start);
  const next = findTime(rest);
  if (!next || next.index < 2) return -1;
  const date = findDate(rest.slice(0, next.index), '2000-01-01', 'future');
  // "10点开会明天下午3点去银行": the date belongs to the second time.
  const isJoined = date && date.index + date.length === next.index;
  return start + (isJoined ? date.index : next.index);
}

/** A time that stands alone belongs to what follows, as in "明天下午三点，陪刘姐做项目", or else to what it ends. */
const joinTimes = (parts: readonly string[], isTime: (part: string) => boolean): string[] => {
  const joined: string[] = [];
  let times = '';
  for (const part of parts) {
    if (isTime(part)) times += part;
    else {
      joined.push(times + part);
      times = '';
    }
  }
  if (!times) return joined;
  const last = joined.pop();
  return [...joined, last ? `${last}，${times}` : times];
};

/** "9点开早会到10点" is "9点到10点开早会". */
function withEnd(clause: string): string {
  const time = findTime(clause);
  if (!time || time.duration !== undefined) return clause;
  const start = time.index + time.length;
  const rest = clause.slice(start);
  const end = findTime(rest);
  const between = rest.slice(0, end?.index);
  if (!end || !/[到至]$/.test(between)) return clause;
  const after = end.index + end.length;
  return `${clause.slice(0, start)}到${rest.slice(end.index, after)}${between.slice(0, -1)}${rest.slice(after)}`;
}

/** The parts of a message that each say one thing. */
export function clausesOf(text: string, isTime: (part: string) => boolean): string[] {
  const parts = text.split(breaks).flatMap((part) => part.trim() || []);
  return joinTimes(parts, isTime).flatMap((part) => {
    const clauses: string[] = [];
    let rest = isChange.test(part) ? part : withEnd(part);
    while (rest) {
      const next = isChange.test(rest) ? -1 : nextRequest(rest);
      clauses.push(next > 0 ? rest.slice(0, next) : rest);
      rest = next > 0 ? rest.slice(next) : '';
    }
    return clauses;
  });
}
