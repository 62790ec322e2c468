import type { TextKey } from '@/i18n';
import { opensOnEmail } from '@/sync';

export type FlowStep =
  | 'welcome'
  | 'email'
  | 'code'
  | 'account'
  | 'methods'
  | 'change-email'
  | 'delete'
  | 'delete-confirm'
  | 'cloud-data';

export type FlowOpening = 'account' | 'methods' | 'change-email' | 'delete' | 'signin' | 'signup';

export type SignInPurpose = 'signup' | 'signin';

/** Steps that are pages of their own where the flow is one. */
export type FlowPage = 'account' | 'methods';

/** Whether the flow was opened for one task, and ends with it. */
export const isTask = (initial: FlowOpening): boolean => initial === 'change-email' || initial === 'delete';

export function openingStep(initial: FlowOpening, signedIn: boolean): FlowStep {
  if (initial === 'methods' || initial === 'change-email' || initial === 'delete') return initial;
  if (initial === 'account' && signedIn) return 'account';
  return opensOnEmail(false, initial) ? 'email' : 'welcome';
}

const depths: Partial<Record<FlowStep, number>> = { code: 2, 'delete-confirm': 3, 'cloud-data': 3 };

export const stepDepth = (step: FlowStep): number => depths[step] ?? 0;

export function hasStepBack(step: FlowStep, initial: FlowOpening, asPage: boolean): boolean {
  if (step === 'change-email' || step === 'delete') return !isTask(initial);
  if (step === 'methods') return !asPage && initial !== 'methods';
  return step === 'code' || step === 'email' || step === 'delete-confirm';
}

/** Where the way back leads from the steps of an account's own pages. */
export const stepBefore: Partial<Record<FlowStep, FlowStep>> = {
  methods: 'account',
  'change-email': 'methods',
  delete: 'account',
  'delete-confirm': 'delete',
};

const parentPages: Partial<Record<FlowStep, FlowPage>> = { methods: 'account' };

/** Whether a page lies beneath the current one. */
export function isBeneath(page: FlowPage, step: FlowStep): boolean {
  const parent = parentPages[step];
  return parent !== undefined && (parent === page || isBeneath(page, parent));
}

const titleKeys: Record<FlowStep, TextKey> = {
  welcome: 'account.welcome.title',
  email: 'account.createAccount.title',
  code: 'account.code.title',
  account: 'account.title',
  methods: 'account.methods.title',
  'change-email': 'account.changeEmail.title',
  delete: 'account.delete.title',
  'delete-confirm': 'account.delete.title',
  'cloud-data': 'sync.choice.title',
};

/** The key of the sheet's title. */
export const stepTitleKey = (step: FlowStep, purpose: SignInPurpose): TextKey =>
  purpose === 'signin' && (step === 'welcome' || step === 'email') ? 'account.signIn.title' : titleKeys[step];

const twoDigits = (count: number): string => String(count).padStart(2, '0');

/** Seconds as minutes and seconds: 125 is "02:05". */
export const clockText = (seconds: number): string =>
  `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}`;

export const isEmailAddress = (typed: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(typed.trim());

export type LegalPiece = { text: string } | { page: 'terms' | 'privacy' };

const TERMS = '\u0001';
const PRIVACY = '\u0002';

/** A sentence that names the terms and the privacy statement, cut so that both can be links. */
export function legalPieces(format: (links: { terms: string; privacy: string }) => string): LegalPiece[] {
  return (
    format({ terms: TERMS, privacy: PRIVACY })
      // The translator wraps arguments in isolation marks where texts run from right to left.
      // biome-ignore lint/suspicious/noControlCharactersInRegex: the marks stand for the links
      .split(/\u2068?([\u0001\u0002])\u2069?/)
      .map((piece) => piece.trim())
      .filter((piece) => piece !== '')
      .map((piece) => {
        if (piece === TERMS) return { page: 'terms' };
        return piece === PRIVACY ? { page: 'privacy' } : { text: piece };
      })
  );
}
