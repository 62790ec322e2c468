import type { Ref } from 'react';
import { FlatList, type FlatListProps } from 'react-native';
import { leavesSideSwipes } from '@/platform/sideSwipes';

interface RowListProps<Row> extends FlatListProps<Row> {
  ref?: Ref<FlatList<Row>>;
  /** The height that all rows have, where they have one: only with it can a long list jump to its end. */
  rowHeight?: number;
}

/**
 * A long list, of which only the part around the window is drawn. In a sheet the sheet must not scroll itself.
 * Space between rows belongs into them or a separator: with a `gap` the list may draw them all.
 */
export const RowList = <Row,>({ rowHeight, style, ...list }: RowListProps<Row>) => (
  <FlatList
    keyboardShouldPersistTaps="handled"
    showsVerticalScrollIndicator={false}
    initialNumToRender={12}
    windowSize={7}
    getItemLayout={
      rowHeight === undefined
        ? undefined
        : (_rows, index) => ({ length: rowHeight, offset: rowHeight * index, index })
    }
    {...list}
    style={[leavesSideSwipes, style]}
  />
);
