import { expect, it } from 'vitest';
import type { z } from 'zod';
import {
  assistantImageInputSchema,
  assistantMemoryStateSchema,
  b2ApprovalSchema,
  b2BlockSchema,
  b2CardSchema,
  b2ConversationSchema,
  b2CustomerSnapshotSchema,
  b2ExecutionSchema,
  b2MemoryEntrySchema,
  b2MessageSchema,
  b2ProposalSchema,
  b2RunStatusSchema,
  b2TurnSchema,
  candidateOperationPackageSchema,
  candidateOperationSchema,
} from '.';
import { category, day, item, messages, problems } from './testRecords';

const meta = { source: 'explicit', evidence: null, reasonCode: null, review: 'none' };
const field = (value: unknown) => ({ value, ...meta });
const candidate = {
  title: field('面谈'),
  date: field('next Tuesday'),
  startMinute: field(540),
  durationMinutes: field(null),
  itemType: field('event'),
  allDay: field(false),
  categoryId: field(null),
  colorPresetId: field(null),
  location: field(''),
  note: field(null),
  repeatFrequency: field('none'),
  repeatUntil: field(null),
};
const query = { from: '2026-03-01', to: '2026-03-31', startMinute: 0, endMinute: 1440, search: '' };
const operation = {
  operationId: 'create-1',
  action: 'create',
  status: 'ready',
  targetDescription: null,
  linkedOperationId: null,
  reminderOffsetMinutes: null,
  after: candidate,
  issues: [],
};
const draft = {
  schemaVersion: 6,
  capabilityVersion: '1',
  draftId: 'draft-01',
  draftVersion: 1,
  operations: [operation],
  unsupportedRequests: [],
};

const expiresAt = '2026-03-02T00:00:00Z';
const target = { itemId: 'item', scope: 'following', occurrenceKey: '2026-03-10' };
const noOccurrence = { ...target, occurrenceKey: '' };
const update = { id: 'change', action: 'update', target, after: item };
const customer = { id: 'customer', name: '王', fields: {} };
const change = { id: 'change', kind: 'event', action: 'create', checks: [], issues: [], blocked: false };
const proposal = {
  id: 'proposal',
  version: 1,
  ownerId: 'owner',
  epoch: null,
  changes: [{ ...change, afterEvent: item, candidate: operation }],
  expectedEvents: [item],
  expectedDays: [day],
  categories: [category],
  questions: [],
  expiresAt,
  legacy: draft,
  manualFields: { change: ['title'] },
};
const execution = {
  executionId: 'execution',
  approvalId: 'approval',
  timeZone: 'UTC',
  proposalId: 'proposal',
  version: 1,
  ownerId: 'owner',
  epoch: 'epoch',
  deviceId: 'device',
  expiresAt,
  operations: [update],
  dayOperations: [{ id: 'none', before: null, after: null }],
  expectedEvents: [item],
  expectedDays: [],
  customerChanges: [],
};
const approval = {
  conversationId: 'conversation',
  proposalId: 'proposal',
  version: 1,
  deviceId: 'device',
  timeZone: 'Asia/Shanghai',
  selected: ['change'],
  checks: { change: ['overlap'] },
};

const slot = { date: '2026-03-10', start: 540, end: 600, timeZone: 'Asia/Shanghai' };
const eventCard = {
  kind: 'event',
  reference: { kind: 'event', id: 'item' },
  value: item,
  linkedReminders: [],
  category: null,
  actualDate: '2026-03-10',
  occurrenceKey: '2026-03-10',
};
const freeCard = {
  kind: 'availability',
  date: '2026-03-10',
  timeZone: 'UTC',
  start: 0,
  end: 1440,
  minutes: 600,
  windows: [{ start: 0, end: 600 }],
  busy: [],
};
const agenda = { type: 'agenda', timeZone: 'UTC', days: [{ date: '2026-03-10', cards: [eventCard] }] };
const option = { id: 'a', label: '上午', conflicts: [] };
const choice = { type: 'choice', id: 'when', options: [option, option] };
const summary = {
  type: 'summary',
  timeZone: 'UTC',
  from: '2026-03-01',
  to: '2026-03-31',
  group: 'category',
  minutes: 0,
  events: 0,
  groups: [{ key: 'a', minutes: 0, events: 0, segments: [{ key: 'b', minutes: 1 }] }],
};
const row = {
  id: 'change',
  kind: 'event',
  action: 'create',
  blocked: false,
  linkedReminders: 0,
  conflicts: [],
};
const entry = { id: 'memory', action: 'forgot', text: '', state: 'done', undoable: true };

const turn = {
  id: 'turn',
  role: 'assistant',
  text: '',
  blocks: [agenda, choice],
  createdAt: expiresAt,
  photos: [],
};
const conversation = {
  protocol: 1,
  id: 'conversation',
  ownerId: 'owner',
  epoch: null,
  revision: 0,
  turns: [turn],
  proposal,
  expiresAt,
};
const run = {
  runId: 'run',
  conversationId: 'conversation',
  status: 'complete',
  progress: [{ code: 'reading', text: '正在查看', at: expiresAt }],
  conversation,
};
const image = { dataUrl: 'data:image/png;base64,AA', name: 'a.png' };
const pdf = 'data:application/pdf;base64,';
const document = { name: 'a.pdf', dataUrl: pdf.padEnd(6666731, 'A') };
const message = {
  protocol: 1,
  requestId: 'request',
  input: '明天有空吗',
  voiceTranscripts: [],
  images: [],
  anchorInstant: '2026-03-10T09:00:00+08:00',
  timeZone: 'Asia/Shanghai',
  locale: 'zh-Hans',
};
const memory = { id: 'memory', text: '喜欢早上', createdAt: expiresAt, updatedAt: expiresAt };

it.each<[string, z.ZodType, unknown]>([
  ['draft', candidateOperationPackageSchema, draft],
  [
    'draft of a question',
    candidateOperationSchema,
    { ...operation, action: 'query', after: null, query, target: null },
  ],
  ['draft target without occurrence', candidateOperationSchema, { ...operation, target: noOccurrence }],
  ['proposal', b2ProposalSchema, proposal],
  ['execution', b2ExecutionSchema, execution],
  ['approval', b2ApprovalSchema, approval],
  ['run with its conversation', b2RunStatusSchema, run],
  [
    'message with two images and a document',
    b2MessageSchema,
    { ...message, images: [image, { ...image, context: '' }], documents: [document] },
  ],
  ['spoken message', b2MessageSchema, { ...message, input: ' ', voiceTranscripts: ['你好'] }],
  ['block of free time', b2BlockSchema, { type: 'free', days: [{ ...freeCard, gap: 240 }], suggested: slot }],
  ['summary', b2BlockSchema, summary],
  ['memory block', b2BlockSchema, { type: 'memory', entries: [entry] }],
  ['changes', b2BlockSchema, { type: 'changes', rows: [row] }],
])('accepts a %s as it is', (_, schema, value) => {
  expect(schema.parse(value)).toEqual(value);
});

it.each<[string, z.ZodType, object, object]>([
  ['an execution', b2ExecutionSchema, execution, { timeZone: 'UTC', customerChanges: [] }],
  ['an approval', b2ApprovalSchema, { ...approval, timeZone: 'UTC' }, { timeZone: 'UTC' }],
  ['a proposal', b2ProposalSchema, { ...proposal, manualFields: {} }, { manualFields: {} }],
  ['a turn', b2TurnSchema, { ...turn, blocks: [] }, { blocks: [], photos: [] }],
  ['a conversation', b2ConversationSchema, { ...conversation, proposal: null }, { proposal: null }],
  ['a choice', b2BlockSchema, choice, {}],
])('fills in what %s leaves out', (_, schema, full, defaults) => {
  const written = Object.entries(full).filter(([key]) => !(key in defaults));
  expect(schema.parse(Object.fromEntries(written))).toEqual(full);
});

it.each<[string[], z.ZodType, object, object]>([
  [
    ['after.repeatUntil'],
    candidateOperationSchema,
    operation,
    { after: { ...candidate, repeatUntil: undefined } },
  ],
  [['operationId'], candidateOperationSchema, operation, { operationId: 'short-1' }],
  [['query.from'], candidateOperationSchema, operation, { query: { ...query, from: '2026-02-30' } }],
  [['query.startMinute'], candidateOperationSchema, operation, { query: { ...query, startMinute: 1440 } }],
  [['schemaVersion'], candidateOperationPackageSchema, draft, { schemaVersion: 5 }],
  [['operations'], candidateOperationPackageSchema, draft, { operations: Array(41).fill(operation) }],
  [['questions'], candidateOperationPackageSchema, draft, { questions: Array(9).fill('?') }],
  [['dataUrl'], assistantImageInputSchema, image, { dataUrl: pdf }],
  [['epoch'], b2ExecutionSchema, execution, { epoch: null }],
  [['operations.0.target'], b2ExecutionSchema, execution, { operations: [{ ...update, target: undefined }] }],
  [['operations.0: target'], b2ExecutionSchema, execution, { operations: [{ ...update, action: 'create' }] }],
  [
    ['operations.0.target.occurrenceKey'],
    b2ExecutionSchema,
    execution,
    { operations: [{ ...update, target: noOccurrence }] },
  ],
  [['changes'], b2ProposalSchema, proposal, { changes: Array(81).fill(change) }],
  [['selected'], b2ApprovalSchema, approval, { selected: [] }],
  [['checks.change'], b2ApprovalSchema, approval, { checks: { change: Array(31).fill('') } }],
  [
    ['fields.history', 'fields: phone'],
    b2CustomerSnapshotSchema,
    customer,
    { fields: { history: '事'.repeat(501), phone: '' } },
  ],
  [['images'], b2MessageSchema, message, { images: Array(4).fill(image) }],
  [['voiceTranscripts'], b2MessageSchema, message, { voiceTranscripts: undefined }],
  [
    ['documents.0.dataUrl'],
    b2MessageSchema,
    message,
    { documents: [{ ...document, dataUrl: `${document.dataUrl}A` }] },
  ],
  [['blocks'], b2TurnSchema, turn, { blocks: Array(17).fill(agenda) }],
  [
    ['turns.0.blocks.0.type'],
    b2ConversationSchema,
    conversation,
    { turns: [{ ...turn, blocks: [{ type: 'map' }] }] },
  ],
  [['protocol'], b2ConversationSchema, conversation, { protocol: 2 }],
  [['error: stack'], b2RunStatusSchema, run, { error: { code: '', message: '', stack: '' } }],
  [['range'], b2BlockSchema, agenda, { range: { startMinute: 60, endMinute: 60 } }],
  [['days'], b2BlockSchema, agenda, { days: Array(8).fill(agenda.days[0]) }],
  [['options'], b2BlockSchema, choice, { options: [option] }],
  [['colorId'], b2BlockSchema, summary, { colorId: 'ocean' }],
  [['category'], b2CardSchema, eventCard, { category: undefined }],
  [['windows', 'gap'], b2CardSchema, freeCard, { windows: Array(97).fill({ start: 0, end: 1 }), gap: 241 }],
  [['reason'], b2MemoryEntrySchema, entry, { reason: 'tired' }],
  [['items.0.text'], assistantMemoryStateSchema, { enabled: true }, { items: [{ ...memory, text: ' ' }] }],
  [['items'], assistantMemoryStateSchema, { enabled: true }, { items: Array(31).fill(memory) }],
])('finds fault with %j', (expected, schema, valid, change) => {
  expect(problems(schema, { ...valid, ...change })).toEqual(expected);
});

it('says what a message lacks or has too much of', () => {
  expect(messages(b2MessageSchema, { ...message, input: ' \n' })).toEqual(['Add a message or attachment.']);
  const attached = { images: [image, image], documents: [document, document] };
  expect(messages(b2MessageSchema, { ...message, ...attached })).toEqual([
    'Attach up to three photos or PDFs.',
  ]);
});
