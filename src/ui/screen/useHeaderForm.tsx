import { useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions, View } from 'react-native';
import { pageGutter, typeScale } from '@/theme';
import { Text } from '../text';
import { expectedForm, headerLayout } from './headerLayout';

interface HeaderParts {
  title: string;
  compactTitle?: string;
  subtitle?: string;
  /** The width of its buttons. */
  buttons: number;
}

/** Wide enough that no title wraps while it is measured. */
const ENDLESS = 10_000;

/** Chooses a header's form by the measured widths of its texts; `measure` is the layer that measures them. */
export function useHeaderForm({ title, compactTitle = '', subtitle = '', buttons }: HeaderParts) {
  const { fontScale, width: windowWidth } = useWindowDimensions();
  const [widths, setWidths] = useState<ReadonlyMap<string, number>>(new Map());
  const [available, setAvailable] = useState(0);
  const [lastForm, setLastForm] = useState(() =>
    expectedForm({
      available: windowWidth - 2 * pageGutter - buttons,
      title,
      compactTitle,
      subtitle,
      titleSize: fontScale * typeScale.compact.display.fontSize,
      subtitleSize: fontScale * typeScale.compact.bodySmall.fontSize,
    }),
  );

  const keyOf = (text: string, role: string): string => `${fontScale}:${role}:${text}`;
  const widthOf = (text: string, role: string): number | undefined => widths.get(keyOf(text, role));
  const onAreaLayout = ({ nativeEvent }: LayoutChangeEvent): void => setAvailable(nativeEvent.layout.width);

  if (!compactTitle || !subtitle) return { form: 'full' as const, measure: null, onAreaLayout };

  const measured = (text: string, role: 'display' | 'bodySmall') => (
    <Text
      key={keyOf(text, role)}
      variant={role}
      style={role === 'bodySmall' && { fontWeight: '500' }}
      onLayout={({ nativeEvent }) => {
        const { width } = nativeEvent.layout;
        const key = keyOf(text, role);
        setWidths((known) => (known.get(key) === width ? known : new Map(known).set(key, width)));
      }}
    >
      {text}
    </Text>
  );

  const full = widthOf(title, 'display');
  const compact = widthOf(compactTitle, 'display');
  const beside = widthOf(subtitle, 'bodySmall');
  const isKnown = available > 0 && full !== undefined && compact !== undefined && beside !== undefined;
  const form = isKnown ? headerLayout(available, full, compact, beside) : lastForm;
  if (form !== lastForm) setLastForm(form);
  return {
    form,
    onAreaLayout,
    measure: (
      // Without a size of its own, or a browser could scroll the header to see all of it.
      <View
        aria-hidden
        pointerEvents="none"
        style={{ position: 'absolute', width: 0, height: 0, overflow: 'hidden', opacity: 0 }}
      >
        <View style={{ width: ENDLESS, alignItems: 'flex-start' }}>
          {[...new Set([title, compactTitle])].map((text) => measured(text, 'display'))}
          {measured(subtitle, 'bodySmall')}
        </View>
      </View>
    ),
  };
}
