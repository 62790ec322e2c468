import { expect, it } from 'vitest';
import type { z } from 'zod';
import {
  CFORM_FIELDS,
  CUSTOMER_PHOTO_MAX,
  cformFieldMax,
  customerContactedSchema,
  customerCreateSchema,
  customerListSchema,
  customerNameSchema,
  customerPhotoSchema,
  customerSchema,
  customerUpdateSchema,
  followUpCreateSchema,
  LONG_FIELDS,
  teamMemberSummarySchema,
} from '.';
import { problems } from './testRecords';

const customer = {
  ...Object.fromEntries(CFORM_FIELDS.map((field) => [field, ''])),
  id: 'customer',
  name: '王',
  phone: '',
  wechat: '',
  stage: 'list',
  createdAt: '2026-03-01',
  updatedAt: '2026-03-01',
  lastContactAt: null,
};
const row = {
  id: 'customer',
  name: '王',
  stage: 'met',
  region: '',
  lastContactAt: null,
  createdAt: '',
  latestNote: '',
};
const counts = { created: 0, followUp: 0, cform: 0, contacted: 0 };
const member = { id: 'member', name: '赵', via: null, week: counts, lastActiveAt: null };
const jpeg = 'data:image/jpeg;base64,';

it('knows the fields of the profile form, their order and lengths', () => {
  expect(CFORM_FIELDS.join()).toBe(
    'gender,age,education,height,weight,marriage,family,health,personality,occupation,history,painPoint,mentor,region,interests',
  );
  expect([...LONG_FIELDS]).toEqual(['family', 'health', 'history', 'painPoint', 'interests']);
  expect(['history', 'age', 'name'].map(cformFieldMax)).toEqual([500, 60, 60]);
});

it.each<[z.ZodType, unknown, unknown]>([
  [customerSchema, { ...customer, wechat: undefined, score: 1 }, customer],
  [
    customerSchema,
    { ...customer, history: ` ${'事'.repeat(500)} ` },
    { ...customer, history: '事'.repeat(500) },
  ],
  [customerNameSchema, ` ${'王'.repeat(20)} `, '王'.repeat(20)],
  [customerCreateSchema, { name: '王', age: ' 30 ' }, { name: '王', age: '30' }],
  [customerUpdateSchema, {}, {}],
  [customerContactedSchema, {}, {}],
  [followUpCreateSchema, { text: '来电' }, { text: '来电', source: 'typed' }],
  [
    customerListSchema,
    { customers: [{ ...row, match: { kind: 'region' } }] },
    { customers: [{ ...row, match: { kind: 'region' } }] },
  ],
  [teamMemberSummarySchema, member, member],
])('%# reads customers and members', (schema, value, expected) => {
  expect(schema.parse(value)).toEqual(expected);
});

it.each<[string[], z.ZodType, object, object]>([
  [['mentor'], customerSchema, customer, { mentor: undefined }],
  [['history'], customerSchema, customer, { history: '事'.repeat(501) }],
  [['age'], customerSchema, customer, { age: '3'.repeat(61) }],
  [['name'], customerCreateSchema, {}, { phone: '1' }],
  [['name'], customerCreateSchema, {}, { name: '王'.repeat(21) }],
  [['text'], followUpCreateSchema, {}, { text: ' ' }],
  [['photo'], customerPhotoSchema, {}, { photo: 'data:image/png;base64,AAAA' }],
  [['photo'], customerPhotoSchema, {}, { photo: jpeg.padEnd(CUSTOMER_PHOTO_MAX + 1, 'A') }],
  [[': by'], customerContactedSchema, {}, { by: 'me' }],
  [['customers.1.stage'], customerListSchema, {}, { customers: [row, { ...row, stage: 'lost' }] }],
  [['week.cform'], teamMemberSummarySchema, member, { week: { ...counts, cform: -1 } }],
])('finds fault with %j', (expected, schema, valid, change) => {
  expect(problems(schema, { ...valid, ...change })).toEqual(expected);
});
