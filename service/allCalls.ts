import { accountCalls } from './accounts/accountCalls';
import { emailCalls } from './accounts/emailCodes';
import { installCalls } from './accounts/installs';
import { phoneCalls } from './accounts/phoneSignIn';
import { assistantCalls } from './assistant/assistantCalls';
import type { ModelServer } from './assistant/model/modelServer';
import { readWithModel } from './assistant/model/readWithModel';
import type { ReadMessage } from './assistant/runs/reader';
import { createRuns } from './assistant/runs/runs';
import { readByRule } from './assistant/sentences/readByRule';
import type { Call } from './calls/call';
import { customerCalls } from './customers/customerCalls';
import { syncCalls } from './sync/syncCalls';
import { teamCalls } from './teams/teamCalls';

/** Each page of a pull holds so many changes. */
const PAGE_SIZE = 1000;

interface Options {
  pageSize?: number;
  /** Helps the assistant, which reads by rule without it. */
  modelServer?: ModelServer;
  readMessage?: ReadMessage;
}

const readerFor = (server: ModelServer | undefined): ReadMessage =>
  server ? readWithModel(server, readByRule) : readByRule;

export function allCalls({ pageSize = PAGE_SIZE, modelServer, readMessage }: Options = {}) {
  const runs = createRuns(readMessage ?? readerFor(modelServer));
  const calls: readonly Call[] = [
    ...phoneCalls,
    ...emailCalls,
    ...accountCalls,
    ...installCalls,
    ...syncCalls(pageSize),
    ...customerCalls,
    ...teamCalls,
    ...assistantCalls(runs, modelServer),
  ];
  return { calls, runs };
}
