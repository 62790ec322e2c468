import { useEffect, useState } from 'react';
import type { B2Proposal } from '@/data/schemas';
import { useStore } from '@/state';
import type { ReviewState } from './reviewState';
import { createReview } from './reviewStore';

/** The user's choice in the chat's proposal, and what replaces it. `ownerId` is "guest" for nobody. */
export function useReview(
  proposal: B2Proposal | null,
  ownerId: string,
): [review: ReviewState, setReview: (review: ReviewState) => void] {
  const [store] = useState(() => createReview());
  useEffect(() => store.follow(proposal, ownerId), [store, proposal, ownerId]);
  return [useStore(store), store.set];
}
