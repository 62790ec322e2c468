import { CFORM_FIELDS, type CustomerStage, type CustomerSummary, customerStageSchema } from '@/data/schemas';
import type { SqlRow } from '../database/database';
import type { BookContext } from './customerBook';
import { excerptAround } from './excerptAround';

/** Searched one after another: the first that holds the words tells why a customer was found. */
const SEARCHED = ['name', 'phone', 'wechat', 'region', ...CFORM_FIELDS.filter((field) => field !== 'region')];

const COLUMNS = 'id, name, stage, region, lastContactAt, createdAt, latestNote, photoAt';
const MINE = 'user_id = ?1 AND (?2 IS NULL OR stage = ?2)';
const ORDER = 'ORDER BY lastContactAt DESC NULLS LAST, createdAt DESC, id';

const LIST = `SELECT ${COLUMNS} FROM customers WHERE ${MINE} ${ORDER}`;

const fieldCase = (part: (field: string) => string): string => SEARCHED.map(part).join(' ');

/** What people write between the digits of a phone number. */
const BETWEEN_DIGITS = [' ', '-', '(', ')', '+', '.', '　', '－', '（', '）'];
const PHONE_DIGITS = BETWEEN_DIGITS.reduce((text, mark) => `replace(${text}, '${mark}', '')`, 'phone');

const hasWords = (field: string): string =>
  `${field} LIKE ?3 ESCAPE '\\'${field === 'phone' ? ` OR ${PHONE_DIGITS} LIKE ?4` : ''}`;

/** Follow-ups are read only where no field of the customer has the words. */
const SEARCH = `
  WITH hits AS MATERIALIZED (
    SELECT rowid AS hit, id, CASE ${fieldCase((field) => `WHEN ${hasWords(field)} THEN '${field}'`)} END AS field
    FROM customers WHERE ${MINE}
  ), notes AS MATERIALIZED (
    SELECT hit, field, (
      SELECT rowid FROM follow_ups WHERE field IS NULL AND customer_id = hits.id AND text LIKE ?3 ESCAPE '\\'
      ORDER BY occurredAt DESC, rowid DESC LIMIT 1
    ) AS note FROM hits
  )
  SELECT ${COLUMNS.replace('id', 'customers.id')}, field, occurredAt,
    CASE field ${fieldCase((field) => `WHEN '${field}' THEN ${field}`)} ELSE text END AS value
  FROM notes JOIN customers ON customers.rowid = hit LEFT JOIN follow_ups ON follow_ups.rowid = note
  WHERE field IS NOT NULL OR note IS NOT NULL ${ORDER.replace('id', 'customers.id')}`;

const textOrNull = (value: unknown): string | null => (typeof value === 'string' ? value : null);

const summaryOf = (row: SqlRow): CustomerSummary => ({
  id: String(row.id),
  name: String(row.name),
  stage: customerStageSchema.parse(row.stage),
  region: String(row.region),
  lastContactAt: textOrNull(row.lastContactAt),
  createdAt: String(row.createdAt),
  latestNote: String(row.latestNote),
  photoAt: textOrNull(row.photoAt),
});

/** Why a search found a customer. */
function reasonOf(
  { field, value, occurredAt }: SqlRow,
  words: string,
): Pick<CustomerSummary, 'match' | 'fieldMatch'> {
  if (field === 'name' || field === 'region') return { match: { kind: field } };
  const excerpt = excerptAround(String(value), words);
  if (typeof field === 'string') return { fieldMatch: { field, excerpt } };
  return { match: { kind: 'follow-up', occurredAt: String(occurredAt), excerpt } };
}

/** The digits of a phone number, without China's code before a mobile one; null for anything else. */
function phoneDigits(words: string): string | null {
  const digits = BETWEEN_DIGITS.reduce((text, mark) => text.replaceAll(mark, ''), words);
  return /^\d+$/.test(digits) ? digits.replace(/^(00)?86(?=1\d{10}$)/, '') : null;
}

/** The user's customers, those last in touch first; with words, only those who have them anywhere. */
export function listCustomers(
  { database, userId }: BookContext,
  stage: CustomerStage | null,
  words: string,
): CustomerSummary[] {
  if (words === '') return database.all(LIST, userId, stage).map(summaryOf);
  const pattern = `%${words.replace(/[\\%_]/g, '\\$&')}%`;
  const digits = phoneDigits(words);
  const rows = database.all(SEARCH, userId, stage, pattern, digits && `%${digits}%`);
  return rows.map((row) => Object.assign(summaryOf(row), reasonOf(row, words)));
}
