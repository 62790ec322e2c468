import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { type Edge, SafeAreaView } from 'react-native-safe-area-context';
import { usePreferences } from '@/preferences';

/** Long lines are hard to read: pages keep to a column on wide windows. */
const COLUMN_WIDTH = 560;

interface PageProps {
  fullWidth?: boolean;
  bleedBottom?: boolean;
  bleedTop?: boolean;
}

/** The sides on which a page keeps clear of the system bars. */
export function pageEdges({ fullWidth = false, bleedBottom = false, bleedTop = false }: PageProps): Edge[] {
  const edges: Edge[] = fullWidth ? ['top', 'left', 'right'] : ['top'];
  if (fullWidth && !bleedBottom) edges.push('bottom');
  return bleedTop ? edges.filter((edge) => edge !== 'top') : edges;
}

/** The root of a screen. */
export const Page = ({ children, ...layout }: PropsWithChildren<PageProps>) => {
  const { colors } = usePreferences();
  return (
    <SafeAreaView edges={pageEdges(layout)} style={{ flex: 1, backgroundColor: colors.canvas }}>
      <View
        style={{
          flex: 1,
          width: '100%',
          maxWidth: layout.fullWidth ? undefined : COLUMN_WIDTH,
          alignSelf: 'center',
        }}
      >
        {children}
      </View>
    </SafeAreaView>
  );
};
