import { act, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { AppWindow, sizeWindow } from '@/testing/AppWindow';
import { useSizeClass } from './ThemeSurface';

const Size = () => <Text>{useSizeClass()}</Text>;

afterEach(() => sizeWindow(390, 844));

it('an open screen follows its window from size to size', () => {
  render(<Size />, { wrapper: AppWindow });
  for (const [width, height, size] of [
    [700, 600, 'regular'],
    [700, 599, 'compact'],
    [1280, 800, 'regular'],
    [699, 900, 'compact'],
  ] as const) {
    act(() => sizeWindow(width, height));
    expect(screen.getByText(/compact|regular/).textContent).toBe(size);
  }
});
