import type { Account } from '@/data/schemas';
import { AccountController, type AccountTransport } from './AccountController';

export const testAccount = (id = 'u1', values: Partial<Account['user']> = {}): Account => ({
  user: { id, email: `${id}@example.com`, name: '林晓雨', ...values },
  sessionExpiresAt: '2999-01-01T00:00:00.000Z',
});

/** A promise that the test settles when it wants to. */
export function later<T>() {
  let resolve: (value: T) => void = () => undefined;
  let reject: (error: unknown) => void = () => undefined;
  const promise = new Promise<T>((take, fail) => {
    resolve = take;
    reject = fail;
  });
  return { promise, resolve, reject };
}

/** A controller over a device that is kept in memory and a service that answers as the test says. */
export function testController(transport: Partial<AccountTransport> = {}, saved: string | null = null) {
  const device = { saved, detached: 0, broken: false };
  const controller = new AccountController({
    transport: {
      authenticate: async () => testAccount(),
      sendCode: async () => undefined,
      signIn: async () => ({ isNewAccount: true, ...testAccount() }),
      readAccount: async () => testAccount(),
      detach: () => {
        device.detached++;
        return async () => undefined;
      },
      ...transport,
    },
    read: async () => device.saved,
    write: async (text) => {
      if (device.broken) throw new Error('disk full');
      device.saved = text;
    },
  });
  return { controller, device };
}
