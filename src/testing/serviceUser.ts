import { vi } from 'vitest';
import { accountController } from '@/session';
import { configureAccountAccess } from '@/session/accountAccess';
import { testAccount } from '@/session/testAccount';
import { openServiceInProcess } from '../../service/inProcess';

export interface ServiceUser {
  userId: string;
  /** Each request so far, such as "GET /customers". */
  requests: string[];
  /** Whether requests get through to the service. */
  online: boolean;
  /** What becomes of the replies; the service has done its part by then. */
  onReply: (reply: Response) => Response;
  /** Raised by a sign-out. */
  generation: number;
  close(): void;
}

export const lostReply = (): never => {
  throw new TypeError('Network request failed');
};

/** Signs a new user in on a service of its own, which the app's requests reach until it is closed. */
export function openServiceUser(): ServiceUser {
  const service = openServiceInProcess();
  const { userId, headers } = service.signUp();
  const user: ServiceUser = {
    userId,
    requests: [],
    online: true,
    onReply: (reply) => reply,
    generation: 0,
    close() {
      service.close();
      vi.unstubAllGlobals();
      configureAccountAccess(
        accountController.getSnapshot,
        async () => ({}),
        () => undefined,
      );
    },
  };
  configureAccountAccess(
    () => ({
      ...accountController.getSnapshot(),
      account: testAccount(userId),
      generation: user.generation,
    }),
    async () => ({ headers }),
    () => undefined,
  );
  vi.stubGlobal('fetch', async (url: string, options: RequestInit) => {
    if (!user.online) throw new TypeError('Network request failed');
    user.requests.push(`${options.method} ${url.split('/api/v1')[1]}`);
    return user.onReply(await service.fetch(url, options));
  });
  return user;
}
