import { NUMBER, WEEKDAY } from '../times/numbers';

/** How times begin and look, for forms that only have to know that there is one. */
export const TIME = `(?:[上中下]午|早上|晚上|傍晚|大?后天|明天|今天|[下这]?周|${NUMBER}[点月号])`;

/** What can't be whom or what somebody is asked to. */
export const DAY_OR_HOUR = `(?:[今明后]日|\\d{4}[年-]|\\d{1,2}/\\d|[上中下]午|早上|晚上|傍晚|大?后天|[今明]天|[下这]周|周${WEEKDAY}|${NUMBER}[点月号])`;

export const PART_OF_DAY = '[上中下]午|早上|晚上|傍晚|凌晨';
export const EXACTLY = `(?:${NUMBER}点(?:半|[一三]刻|${NUMBER}分?)?|\\d{1,2}:\\d\\d)`;
