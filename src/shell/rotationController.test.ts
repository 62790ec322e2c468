import { describe, expect, it, vi } from 'vitest';
import { canTurnScreen } from '@/platform/screenOrientation';
import { waitForRotation } from '@/platform/waitForRotation';
import { createRotationController } from './rotationController';

const setUp = () => {
  const log: string[] = [];
  const failing = new Set<string>();
  const controller = createRotationController(async (target) => {
    log.push(target);
    if (failing.has(target)) throw new Error(target);
  }, 'portrait');
  const enter = () =>
    controller.transition(
      'fullscreen',
      () => log.push('navigate'),
      () => log.push('rollback'),
    );
  return { controller, log, failing, enter };
};

it('turns first and then navigates, and ignores a second request meanwhile', async () => {
  const { controller, log, enter } = setUp();
  await controller.syncRoute('portrait');
  expect(await Promise.all([enter(), enter()])).toEqual([true, false]);
  await controller.syncRoute('fullscreen');
  expect([log, await enter()]).toEqual([['portrait', 'fullscreen', 'navigate'], false]);
});

it('turns back without navigating when the screen does not turn', async () => {
  const { log, failing, enter } = setUp();
  failing.add('fullscreen');
  await expect(enter()).rejects.toThrow('fullscreen');
  expect(log).toEqual(['fullscreen', 'portrait']);
});

it('takes the navigation back when it fails to show', async () => {
  const log: string[] = [];
  const painted = vi.fn().mockRejectedValueOnce(new Error('paint')).mockResolvedValue(undefined);
  const controller = createRotationController(async (target) => void log.push(target), 'portrait', painted);
  const turn = controller.transition(
    'fullscreen',
    () => log.push('navigate'),
    () => log.push('rollback'),
  );
  await expect(turn).rejects.toThrow('paint');
  expect(log).toEqual(['fullscreen', 'navigate', 'portrait', 'rollback']);
});

it('locks again on the second try after a lock that failed', async () => {
  const { controller, log, failing } = setUp();
  await controller.syncRoute('portrait');
  failing.add('fullscreen');
  await expect(controller.syncRoute('fullscreen')).rejects.toThrow();
  failing.clear();
  await controller.syncRoute('fullscreen');
  await controller.reassert();
  expect(log).toEqual(['portrait', 'fullscreen', 'fullscreen', 'fullscreen']);
});

describe('the wait for the turned screen', () => {
  const state = (width: number, height: number, lock = 'right') => ({
    orientation: 'right',
    lock,
    width,
    height,
  });

  it('ends when orientation, lock and window agree', async () => {
    const read = vi
      .fn()
      .mockResolvedValueOnce(state(800, 400, 'up'))
      .mockResolvedValueOnce(state(400, 800))
      .mockResolvedValue(state(800, 400));
    await waitForRotation('right', 'right', true, read, async () => undefined);
    expect(read).toHaveBeenCalledTimes(3);
  });

  it('gives up after its attempts', async () => {
    const read = vi.fn().mockResolvedValue(state(400, 800));
    await expect(waitForRotation('right', 'right', true, read, async () => undefined, 5)).rejects.toThrow(
      'The screen did not finish rotating. Please try again.',
    );
    expect(read).toHaveBeenCalledTimes(5);
  });
});

const size = (width: number, height: number) => ({ width, height });

it.each([
  ['a phone', size(412, 892), size(412, 915), true],
  ['a phone on its side', size(843, 412), size(915, 412), true],
  ['half of a phone', size(412, 450), size(412, 915), false],
  ['an unfolded phone', size(673, 841), size(673, 841), false],
])('on %s, a window of %o on a display of %o turns when asked: %s', (_, window, display, turns) => {
  expect(canTurnScreen(window, display)).toBe(turns);
});
