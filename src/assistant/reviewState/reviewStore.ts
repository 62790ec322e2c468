import * as z from 'zod';
import { type LongTexts, longTexts } from '@/data';
import { type B2Proposal, b2ProposalSchema } from '@/data/schemas';
import { apiBaseUrl } from '@/session';
import { createPublished, type Readable } from '@/state';
import { emptyReview, type ReviewState, reconcileReview } from './reviewState';

const choiceSchema = z.object({
  selected: z.record(z.string(), z.boolean()),
  checks: z.record(z.string(), z.array(z.string())),
});

const reviewKey = (ownerId: string): string => `zolvi:chat:review:${apiBaseUrl}:${ownerId}`;

/** A proposal may be large: it stands apart, so that a tick writes a few bytes. */
const proposalKey = (ownerId: string): string => `${reviewKey(ownerId)}:proposal`;

export interface ReviewStore extends Readable<ReviewState> {
  /** Shows the user's choice in this proposal; it goes over to each new version. */
  follow(proposal: B2Proposal | null, ownerId: string): void;
  set(review: ReviewState): void;
}

type ReviewTexts = Pick<LongTexts, 'getItem' | 'setItems'>;

/** The review as it was left; an empty one when it was another user's or makes no sense. */
async function readReview(texts: ReviewTexts, ownerId: string): Promise<ReviewState> {
  const [choice, proposal] = await Promise.all([
    texts.getItem(reviewKey(ownerId)),
    texts.getItem(proposalKey(ownerId)),
  ]);
  if (!choice || !proposal) return emptyReview;
  const read = choiceSchema.safeParse(JSON.parse(choice));
  const reviewed = b2ProposalSchema.safeParse(JSON.parse(proposal));
  return read.success && reviewed.success && reviewed.data.ownerId === ownerId
    ? { ...read.data, proposal: reviewed.data }
    : emptyReview;
}

/** Keeps the user's choice in the assistant's proposal on the device. */
export function createReview(texts: ReviewTexts = longTexts): ReviewStore {
  const published = createPublished(emptyReview);
  let owner: string | undefined;
  let latest: B2Proposal | null = null;
  /** What was stored, until a proposal comes; undefined while it is read. */
  let stored: ReviewState | undefined;
  let isUnreadable = false;
  let writtenProposal: B2Proposal | null | undefined;

  const write = ({ proposal, selected, checks }: ReviewState): void => {
    if (owner === undefined) return;
    const items = { [reviewKey(owner)]: JSON.stringify({ selected, checks }) };
    if (proposal !== writtenProposal) items[proposalKey(owner)] = JSON.stringify(proposal);
    writtenProposal = proposal;
    texts.setItems(items).catch(() => {
      // The next change writes all of it again.
      writtenProposal = undefined;
    });
  };

  const show = (review: ReviewState): void => {
    // Until a proposal comes, the stored choice waits for it.
    const isNews = review.proposal !== null || published.snapshot().proposal !== null;
    published.set(review);
    if (isNews) write(review);
  };

  const reconcile = (): void => {
    if (!stored) return;
    const current = published.snapshot();
    const review = reconcileReview(current.proposal ? current : stored, latest);
    // Nobody knows what the user had left out of a review that can't be read.
    show(latest && isUnreadable ? { ...review, selected: {} } : review);
    isUnreadable &&= !latest;
  };

  const load = async (ownerId: string): Promise<void> => {
    owner = ownerId;
    stored = undefined;
    isUnreadable = false;
    writtenProposal = undefined;
    published.set(emptyReview);
    const read = await readReview(texts, ownerId).catch(() => null);
    if (owner !== ownerId || stored) return;
    stored = read ?? emptyReview;
    isUnreadable = !read;
    reconcile();
  };

  return {
    snapshot: published.snapshot,
    subscribe: published.subscribe,
    follow(proposal, ownerId) {
      const isNew = proposal !== latest;
      latest = proposal;
      if (ownerId !== owner) void load(ownerId);
      else if (isNew) reconcile();
    },
    set: (review) => show(review.proposal === latest ? review : reconcileReview(review, latest)),
  };
}
