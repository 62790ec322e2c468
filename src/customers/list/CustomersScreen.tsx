import { useScrollToTop } from 'expo-router';
import { useRef, useState } from 'react';
import { type FlatList, useWindowDimensions, View } from 'react-native';
import { openNewCustomer, useFreshCustomers } from '@/customerBook';
import { t } from '@/i18n';
import { AskZolviEntry, askZolviRoom } from '@/mascot';
import { pageGutter, spacing } from '@/theme';
import { Page, RowList, ScreenHeader, Text } from '@/ui';
import { useFinishedDeletions } from '../deletion/useFinishedDeletions';
import { CustomerFilters } from './CustomerFilters';
import { CustomerSearch } from './CustomerSearch';
import { ListLine } from './ListLine';
import type { ListRow } from './listRows';
import { NoRows } from './NoRows';
import { useCustomerLists } from './useCustomerLists';

/** The customers' tab: whom to contact today, and everybody else. */
export const CustomersScreen = () => {
  const { fontScale } = useWindowDimensions();
  const { content, filters, isSearching, setQuery, retry, full, added, now } = useCustomerLists();
  const { rows, query } = content;
  /** Where the rows begin. */
  const [start, setStart] = useState(0);
  const list = useRef<FlatList<ListRow>>(null);
  useScrollToTop(list);
  useFreshCustomers();
  useFinishedDeletions(full.status === 'ready' ? full.data : null);
  return (
    <Page>
      <ScreenHeader
        title={t('customers.title')}
        addLabel={t('customers.add')}
        onAdd={() => openNewCustomer()}
      />
      {/* The tab opens with its title alone: the rest takes longer than a press may wait. */}
      {content.status !== 'opening' && (
        <RowList
          ref={list}
          data={rows}
          extraData={now}
          // A row has many parts: more of them at once, or looked through at each step, would hold up a frame.
          initialNumToRender={9}
          maxToRenderPerBatch={3}
          windowSize={5}
          keyExtractor={({ key }) => key}
          // Larger texts make rows of their own heights.
          getItemLayout={
            fontScale > 1
              ? undefined
              : (_rows, index) => {
                  const { top = 0, height = 0 } = rows[index] ?? {};
                  return { index, length: height, offset: start + top };
                }
          }
          contentContainerStyle={{ paddingHorizontal: pageGutter, paddingBottom: askZolviRoom }}
          ListHeaderComponent={
            <View onLayout={({ nativeEvent }) => setStart(nativeEvent.layout.height)}>
              {/* Its line stands from the start: nothing below moves when it is known. */}
              <Text variant="bodySmall" tone="muted" style={{ marginBottom: spacing.sm }}>
                {full.data ? t('customers.summary', { count: full.data.length, added }) : ' '}
              </Text>
              <CustomerSearch onSearch={setQuery} />
              {!isSearching && <CustomerFilters {...filters} />}
            </View>
          }
          ListEmptyComponent={
            <View style={{ marginTop: spacing.lg }}>
              <NoRows content={content} onRetry={retry} />
            </View>
          }
          renderItem={({ item }) => <ListLine row={item} isResult={query !== ''} now={now} />}
        />
      )}
      <AskZolviEntry />
    </Page>
  );
};
