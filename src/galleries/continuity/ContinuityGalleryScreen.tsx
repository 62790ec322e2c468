import { useState } from 'react';
import { emptyReview, reconcileReview } from '@/assistant';
import { sampleProposal } from './continuitySamples';

/** Prepares the review of a sample proposal; draws nothing yet. */
export const ContinuityGalleryScreen = () => {
  useState(() => reconcileReview(emptyReview, sampleProposal()));
  return null;
};
