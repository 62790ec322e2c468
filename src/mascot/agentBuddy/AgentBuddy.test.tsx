/*
 * Renders the whole figure and follows its props by the count of `svg` elements and its sound by a
 * spied `playSound`, from rest through work to the hop for a reply.
 */
import { render, waitFor } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import * as sound from '@/platform/sound';
import { AppWindow } from '@/testing/AppWindow';
import { AgentBuddy } from './AgentBuddy';

it('has its props while it works, and tells of a reply with a sound that ends with the figure', async () => {
  const end = vi.fn();
  const play = vi.spyOn(sound, 'playSound').mockReturnValue(end);
  const { container, rerender, unmount } = render(<AgentBuddy />, { wrapper: AppWindow });
  const drawings = () => container.querySelectorAll('svg').length;
  const still = drawings();
  rerender(<AgentBuddy thinking activity="dates" />);
  expect(drawings()).toBeGreaterThan(still + 5);
  rerender(<AgentBuddy completedId="reply" />);
  expect(drawings()).toBeGreaterThan(still + 5);
  await waitFor(() => expect(drawings()).toBe(still));
  expect(play).toHaveBeenCalledTimes(1);
  // The sound's element stays mounted after the hop, as `heard` still equals `completedId`; the
  // unmount runs its effect's cleanup, which is `end`.
  expect(end).not.toHaveBeenCalled();
  unmount();
  expect(end).toHaveBeenCalled();
});
