import * as z from 'zod';
import { b2BlockSchema } from './assistantBlocks';
import { b2ProposalSchema } from './assistantProposals';
import { assistantImageInputSchema } from './candidates';
import { offsetInstant, text, utcInstant, whole } from './fields';
import { syncIdSchema } from './syncProtocol';

export const B2_PROTOCOL = 1;

export const B2_PDF_MAX_BYTES = 5000000;
export const B2_PDF_MAX_PAGES = 20;

const pdfPrefix = 'data:application/pdf;base64,';

export const b2DocumentInputSchema = z.strictObject({
  id: syncIdSchema.optional(),
  name: text(1, 160),
  /** Base64 takes four characters for three bytes; the rest is room for the prefix. */
  dataUrl: z
    .string()
    .startsWith(pdfPrefix)
    .max(Math.ceil((B2_PDF_MAX_BYTES * 4) / 3) + 64),
});

const image = assistantImageInputSchema.extend({
  id: syncIdSchema.optional(),
  context: text(0, 4000).optional(),
});

/** What the user sends to the assistant. */
export const b2MessageSchema = z
  .strictObject({
    protocol: z.literal(B2_PROTOCOL),
    requestId: syncIdSchema,
    conversationId: syncIdSchema.optional(),
    input: text(0, 10000),
    voiceTranscripts: z.array(text(1, 10000)).max(3),
    images: z.array(image).max(3),
    documents: z.array(b2DocumentInputSchema).max(2).optional(),
    /** The option picked in a choice block. */
    choice: z.strictObject({ turnId: syncIdSchema, optionId: text(1, 40) }).optional(),
    /** When the message was composed. */
    anchorInstant: offsetInstant,
    timeZone: text(1, 128),
    locale: text(2, 32),
    customerId: syncIdSchema.optional(),
  })
  .refine(
    ({ input, voiceTranscripts, images, documents = [] }) =>
      input.trim() !== '' || voiceTranscripts.length + images.length + documents.length > 0,
    'Add a message or attachment.',
  )
  .refine(
    ({ images, documents = [] }) => images.length + documents.length <= 3,
    'Attach up to three photos or PDFs.',
  );
export type B2Message = z.infer<typeof b2MessageSchema>;

/** What the user has written and said in a message. */
export const messageText = ({ input, voiceTranscripts }: B2Message): string =>
  [input, ...voiceTranscripts].filter(Boolean).join('\n');

export const b2TurnSchema = z.strictObject({
  id: syncIdSchema,
  role: z.enum(['user', 'assistant']),
  text: text(0, 20000),
  blocks: z.array(b2BlockSchema).max(16).default([]),
  createdAt: utcInstant,
  photos: z
    .array(z.strictObject({ id: syncIdSchema, name: text(0, 160), context: text(0, 4000).optional() }))
    .max(3)
    .default([]),
  documents: z
    .array(z.strictObject({ id: syncIdSchema, name: text(0, 160), pages: whole(1, 1000).optional() }))
    .max(2)
    .optional(),
});
export type B2Turn = z.infer<typeof b2TurnSchema>;

export const b2ConversationSchema = z.strictObject({
  protocol: z.literal(B2_PROTOCOL),
  id: syncIdSchema,
  ownerId: syncIdSchema,
  epoch: syncIdSchema.nullable(),
  revision: z.int().min(0),
  turns: z.array(b2TurnSchema).max(100),
  proposal: b2ProposalSchema.nullable().default(null),
  expiresAt: utcInstant,
});
export type B2Conversation = z.infer<typeof b2ConversationSchema>;

export const b2RunProgressSchema = z.strictObject({ code: text(0, 40), text: text(0, 200), at: utcInstant });
export type B2RunProgress = z.infer<typeof b2RunProgressSchema>;

/** How far the assistant has come with a message. */
export const b2RunStatusSchema = z.strictObject({
  runId: syncIdSchema,
  conversationId: syncIdSchema,
  status: z.enum(['running', 'complete', 'partial', 'failed']),
  progress: z.array(b2RunProgressSchema).max(40),
  conversation: b2ConversationSchema.optional(),
  error: z.strictObject({ code: text(0, 80), message: text(0, 500) }).optional(),
});
export type B2RunStatus = z.infer<typeof b2RunStatusSchema>;

export const b2RunResponseSchema = z.strictObject({
  conversation: b2ConversationSchema,
  status: z.enum(['complete', 'partial', 'failed']),
});
