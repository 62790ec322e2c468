import { fireEvent, render, screen } from '@testing-library/react';
import type { ReactElement } from 'react';
import { expect, it, vi } from 'vitest';
import { PreferencesProvider } from '@/preferences';
import { lightPalette } from '@/theme';
import {
  AppError,
  Button,
  errorText,
  InlineCheckbox,
  PageRow,
  PageRowGroup,
  Requirements,
  SelectionCard,
  Text,
} from '.';
import { contentDirection, textDirection } from './text';
import { textClasses, textFace } from './text/textLook';
import { colorVariables } from './theme-surface/colorVariables';

const show = (element: ReactElement) => render(<PreferencesProvider>{element}</PreferencesProvider>);

it('colours and faces a text by its role, tone and classes', () => {
  expect(textClasses('', undefined, true)).toBe('text-ink');
  expect(textClasses('mt-1 text-muted', undefined, true)).toBe('mt-1 text-muted');
  expect(textClasses('text-highlight', undefined, true)).toBe('text-ink text-highlight');
  expect(textClasses('', undefined, false)).toBe('');
  expect([
    textFace('', '500'),
    textFace('font-bold', '500'),
    textFace('', '800'),
    textFace('', undefined),
  ]).toEqual(['Manrope_500Medium', 'Manrope_700Bold', 'Manrope_800ExtraBold', 'Manrope_400Regular']);
});

it('publishes the palette as channels', () => {
  expect(colorVariables(lightPalette)).toMatchObject({ '--color-accent-soft': '243 233 227' });
});

it('runs what people type in its own direction', () => {
  expect(['שלום', '2026 – 晴', '12:30', 'abc ש'].map(textDirection)).toEqual([
    'rtl',
    'ltr',
    undefined,
    'ltr',
  ]);
  expect(contentDirection('שלום')).toMatchObject({ direction: 'rtl', textAlign: 'right' });
  expect(contentDirection('שלום', 'center')).not.toHaveProperty('textAlign');
  expect(contentDirection('晴')).toBeUndefined();
});

it('tells users only what is meant for them', () => {
  expect(errorText(new AppError('号码已注册', 'PHONE_TAKEN'))).toBe('号码已注册');
  expect(errorText(new Error('socket hang up'))).not.toContain('socket');
});

it('a busy button says so and takes no press', () => {
  const press = vi.fn();
  show(
    <Button busy busyLabel="正在保存…" onPress={press}>
      保存
    </Button>,
  );
  const button = screen.getByRole('button', { name: '正在保存…' });
  fireEvent.click(button);
  expect(press).not.toHaveBeenCalled();
  expect(button.getAttribute('aria-disabled')).toBe('true');
});

it('reads a row with its description and a rule with its state', () => {
  show(
    <>
      <PageRowGroup>
        <PageRow label="时区" description="上海" />
      </PageRowGroup>
      <Requirements items={[{ label: '至少 8 位', met: false }]} />
    </>,
  );
  screen.getByRole('button', { name: '时区，上海' });
  screen.getByLabelText(/^至少 8 位，/);
});

it('a press on a card part reaches only that part', () => {
  const choose = vi.fn();
  const inspect = vi.fn();
  show(
    <SelectionCard
      label="提前 10 分钟"
      selected={false}
      onPress={choose}
      heading={<Text>例会</Text>}
      onInspect={inspect}
    >
      <InlineCheckbox label="全选" checked="mixed" onPress={vi.fn()} />
    </SelectionCard>,
  );
  fireEvent.click(screen.getByRole('button'));
  expect([choose.mock.calls.length, inspect.mock.calls.length]).toEqual([0, 1]);
  fireEvent.click(screen.getByRole('radio', { name: '提前 10 分钟' }));
  expect(choose).toHaveBeenCalledTimes(1);
  expect(screen.getByRole('checkbox').getAttribute('aria-checked')).toBe('mixed');
});
