import { describe, expect, it, vi } from 'vitest';
import { later, testAccount, testController } from './testAccount';

const savedText = (account: unknown, pendingSetupUserId: string | null = null): string =>
  JSON.stringify({ account, pendingSetupUserId });

const live = savedText(testAccount());
const phoneSignIn = { kind: 'sign-in', phoneNumber: '13800000000', password: 'secret123' } as const;

const signedOut = { account: null, ready: true, status: 'guest', error: '' };

describe('at launch', () => {
  it.each([
    ['nothing', null],
    ['an expired session', savedText({ ...testAccount(), sessionExpiresAt: '2020-01-01T00:00:00.000Z' })],
    ['half a text', live.slice(0, 30)],
    ['another kind of record', savedText({ user: 'u1' })],
    ['a sign-out', savedText(null)],
  ])('%s on the device asks for a sign-in', async (_, saved) => {
    const { controller, device } = testController({}, saved);
    await controller.start();
    expect(controller.getSnapshot()).toMatchObject(signedOut);
    expect(device.detached).toBe(1);
  });

  it('a saved account opens the app at once, and stays without an answer of the service', async () => {
    const reply = later<null>();
    const { controller } = testController(
      { readAccount: () => reply.promise },
      savedText(testAccount(), 'u1'),
    );
    const started = controller.start();
    await vi.waitFor(() =>
      expect(controller.getSnapshot()).toMatchObject({ ready: true, status: 'checking' }),
    );
    expect(controller.getSnapshot()).toMatchObject({ account: testAccount(), pendingSetupUserId: 'u1' });
    reply.reject(new Error('no network'));
    await started;
    expect(controller.getSnapshot()).toMatchObject({ account: testAccount(), status: 'offline' });
  });

  it('gives way to a sign-in that began meanwhile', async () => {
    const { controller } = testController({}, savedText(testAccount('old')));
    const started = controller.start();
    expect(await controller.authenticate(phoneSignIn)).toBe(true);
    await started;
    expect(controller.getSnapshot().account?.user.id).toBe('u1');
  });
});

describe('a refresh', () => {
  it.each([
    ['that the session has ended', null],
    ['for another user', testAccount('u2')],
  ])('with an answer %s signs out', async (_, reply) => {
    const { controller, device } = testController({ readAccount: async () => reply }, live);
    await controller.start();
    expect(controller.getSnapshot()).toMatchObject({ ...signedOut, generation: 1 });
    expect(device.saved).toBe(savedText(null));
  });

  const named = (name: string) => testAccount('u1', { name });

  it('only the newest of several counts', async () => {
    const replies = [later<typeof live>(), later<typeof live>()];
    const signals: AbortSignal[] = [];
    const { controller, device } = testController(
      {
        readAccount: async (signal) => {
          signals.push(signal);
          const name = await replies[signals.length - 1]?.promise;
          return named(name ?? '');
        },
      },
      live,
    );
    const first = controller.start();
    await vi.waitFor(() => expect(signals).toHaveLength(1));
    const second = controller.refresh();
    expect(signals[0]?.aborted).toBe(true);
    replies[1]?.resolve('新');
    replies[0]?.resolve('旧');
    await Promise.all([first, second]);
    expect(controller.getSnapshot()).toMatchObject({ account: named('新'), status: 'ready' });
    expect(device.saved).toBe(savedText(named('新')));
  });

  it.each<[string, (controller: ReturnType<typeof testController>['controller']) => unknown, object]>([
    [
      'the network goes',
      (controller) => controller.setOnline(false),
      { status: 'offline', account: named('林晓雨') },
    ],
    ['the user signs out', (controller) => controller.signOut(), signedOut],
    [
      'another request brings the account',
      (controller) => controller.acceptAccount(named('近'), 0),
      { status: 'ready', account: named('近') },
    ],
  ])('changes nothing any more once %s', async (_, happen, outcome) => {
    const reply = later<ReturnType<typeof testAccount>>();
    const { controller } = testController({ readAccount: () => reply.promise }, live);
    const started = controller.start();
    await vi.waitFor(() => expect(controller.getSnapshot().status).toBe('checking'));
    await happen(controller);
    reply.resolve(named('迟'));
    await started;
    expect(controller.getSnapshot()).toMatchObject(outcome);
  });

  it('follows the return of the network, once', async () => {
    const readAccount = vi.fn(async () => testAccount());
    const { controller } = testController({ readAccount }, live);
    controller.setOnline(false);
    await controller.start();
    expect(controller.getSnapshot().status).toBe('offline');
    expect(readAccount).not.toHaveBeenCalled();
    controller.setOnline(true);
    controller.setOnline(true);
    await vi.waitFor(() => expect(controller.getSnapshot().status).toBe('ready'));
    expect(readAccount).toHaveBeenCalledOnce();
  });

  it('gives up on a connection that never answers', async () => {
    vi.useFakeTimers();
    try {
      const { controller } = testController({ readAccount: () => new Promise(() => undefined) }, live);
      const started = controller.start();
      await vi.advanceTimersByTimeAsync(15_000);
      await started;
      expect(controller.getSnapshot()).toMatchObject({ account: testAccount(), status: 'offline' });
    } finally {
      vi.useRealTimers();
    }
  });
});

it('takes no account of an earlier sign-in or of somebody else', async () => {
  const { controller } = testController({}, live);
  await controller.start();
  await controller.acceptAccount(testAccount('u2'), 0);
  await controller.acceptAccount(testAccount('u1', { name: '旧' }), 7);
  expect(controller.getSnapshot().account).toEqual(testAccount());
});

describe('a sign-in', () => {
  it('by phone is saved, and another can follow a failed one', async () => {
    const authenticate = vi
      .fn()
      .mockRejectedValueOnce(new Error('no network'))
      .mockResolvedValue(testAccount());
    const { controller, device } = testController({ authenticate });
    await expect(controller.authenticate(phoneSignIn)).rejects.toThrow('no network');
    const second = controller.authenticate(phoneSignIn);
    await expect(controller.authenticate(phoneSignIn)).rejects.toThrow('正在登录');
    expect(await second).toBe(true);
    expect(controller.getSnapshot()).toMatchObject({ account: testAccount(), status: 'ready', ready: true });
    expect(device.saved).toBe(live);
  });

  it.each(['answered', 'cut off'])('that a sign-out came between ends quietly when %s', async (end) => {
    const reply = later<ReturnType<typeof testAccount>>();
    const { controller, device } = testController({ authenticate: () => reply.promise });
    const signingIn = controller.authenticate(phoneSignIn);
    await controller.signOut();
    if (end === 'answered') reply.resolve(testAccount());
    else reply.reject(new Error('aborted'));
    expect(await signingIn).toBe(false);
    expect(controller.getSnapshot()).toMatchObject(signedOut);
    expect(device.saved).toBe(savedText(null));
  });

  it('by e-mail marks a new account until its set-up is done, and fails when the service refuses it', async () => {
    const readAccount = vi.fn(async () => testAccount());
    const { controller, device } = testController({ readAccount });
    expect(await controller.signIn(' U1@Example.com ', '123456')).toBe(true);
    expect(device.saved).toBe(savedText(testAccount(), 'u1'));
    await controller.completeSetup();
    expect(device.saved).toBe(live);
    const refused = testController({ readAccount: async () => null }).controller;
    expect(await refused.signIn('u1@example.com', '123456')).toBe(false);
    expect(refused.getSnapshot()).toMatchObject(signedOut);
  });
});

it.each<[string, (device: ReturnType<typeof testController>['device']) => void, object]>([
  ['can not be written', (device) => Object.assign(device, { broken: true }), {}],
  [
    'keeps its cookies',
    () => undefined,
    {
      detach: () => {
        throw new Error('locked');
      },
    },
  ],
])('a sign-out holds even when the device %s, and says so', async (_, spoil, transport) => {
  const { controller, device } = testController(transport, live);
  await controller.start();
  spoil(device);
  await expect(controller.signOut()).rejects.toThrow('无法清除账号数据');
  expect(controller.getSnapshot()).toMatchObject({ account: null, status: 'guest', generation: 1 });
  expect(controller.getSnapshot().error).toContain('无法清除账号数据');
});
