import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { AppError, Text, ToastProvider } from '@/ui';
import { OnboardingGate } from './OnboardingGate';

const { authenticate, checkInvite } = vi.hoisted(() => ({ authenticate: vi.fn(), checkInvite: vi.fn() }));

vi.mock('@/session/account', async () => {
  const { testController } = await import('@/session/testAccount');
  const { controller } = testController({ authenticate });
  return { accountController: controller, accountService: { checkInvite } };
});

const press = async (name: string) => act(async () => screen.getByRole('button', { name }).click());
const type = (label: string, text: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value: text } });

beforeEach(async () => {
  vi.clearAllMocks();
  const { accountController } = await import('@/session/account');
  await accountController.signOut();
  render(
    <ToastProvider>
      <OnboardingGate>
        <Text>应用</Text>
      </OnboardingGate>
    </ToastProvider>,
    { wrapper: AppWindow },
  );
});

/** Fills in the pages up to the last, whose buttons are left to the test. */
async function fillIn(inviter: string | null) {
  checkInvite.mockImplementation(async () => {
    type('邀请码', 'unchecked');
    return inviter && { name: inviter };
  });
  type('邀请码', 'team1');
  await press('下一步');
  type('姓名', '林晓雨');
  type('手机号', '138 0000 0000');
  await press('下一步');
  type('密码', 'secretive');
  await press('下一步');
  type('密码', 'secret123');
  await press('下一步');
  await act(async () => screen.getByRole('checkbox').click());
  if (inviter) await press('继续');
}

it.each([
  [null, '继续', false],
  ['王经理', '加入团队', true],
  ['王经理', '暂不加入', false],
])('with the inviter %s, %s signs up', async (inviter, answer, joinTeam) => {
  const { testAccount } = await import('@/session/testAccount');
  authenticate.mockResolvedValue(testAccount());
  await fillIn(inviter);
  await press(answer);
  expect(screen.getByText('应用')).toBeTruthy();
  expect(authenticate).toHaveBeenCalledWith({
    kind: 'sign-up',
    body: expect.objectContaining({
      code: 'TEAM1',
      name: '林晓雨',
      phoneNumber: '138 0000 0000',
      password: 'secret123',
      joinTeam,
    }),
  });
});

it('a number that has an account leads to its sign-in', async () => {
  authenticate.mockRejectedValue(new AppError('此手机号已注册', 'PHONE_TAKEN'));
  await fillIn(null);
  await press('继续');
  expect(screen.getByText('此手机号已注册')).toBeTruthy();
  expect(screen.getByLabelText('手机号')).toHaveProperty('value', '138 0000 0000');
  expect(screen.getByRole('button', { name: '登录' })).toBeTruthy();
});

it('an invite that ran out meanwhile is asked for again, and nothing else', async () => {
  authenticate.mockRejectedValue(new AppError('此邀请码已过期', 'INVITE_EXPIRED'));
  await fillIn('王经理');
  await press('加入团队');
  expect(screen.getByText('此邀请码已过期')).toBeTruthy();
  await press('下一步');
  expect(screen.getByLabelText('姓名')).toHaveProperty('value', '林晓雨');
});
