import { readCancel } from './cancellations';
import type { ClauseReader } from './clauseReader';
import { readMove } from './moves';
import { readOpenMove } from './openMoves';
import { plain } from './wording';

/** What somebody has said or done is no request, and nothing is cancelled "除了" something else. */
const TOLD = /说|(?<!不)想|问|表示|觉得|订单|除了|除.+外|(.)不\1|是否|如果|万一|要是/;

/** Reads what is to become of something that is in the schedule or proposed already. */
export const readCorrection: ClauseReader = (clause, context) =>
  readOpenMove(clause, context) ??
  (TOLD.test(plain(clause)) ? undefined : (readCancel(clause, context) ?? readMove(clause, context)));
