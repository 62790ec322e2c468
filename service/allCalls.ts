import { accountCalls } from './accounts/accountCalls';
import { emailCalls } from './accounts/emailCodes';
import { installCalls } from './accounts/installs';
import { phoneCalls } from './accounts/phoneSignIn';
import type { Call } from './calls/call';
import { customerCalls } from './customers/customerCalls';
import { syncCalls } from './sync/syncCalls';
import { teamCalls } from './teams/teamCalls';

/** Each page of a pull holds so many changes. */
const PAGE_SIZE = 1000;

export const allCalls = ({ pageSize = PAGE_SIZE } = {}): readonly Call[] => [
  ...phoneCalls,
  ...emailCalls,
  ...accountCalls,
  ...installCalls,
  ...syncCalls(pageSize),
  ...customerCalls,
  ...teamCalls,
];
