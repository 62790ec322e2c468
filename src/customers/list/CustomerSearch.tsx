import { useEffect, useState } from 'react';
import { t } from '@/i18n';
import { Field, IconButton } from '@/ui';

/** So long after the last letter the service is asked. */
const PAUSE_MS = 300;

/** Searches as one types. */
export const CustomerSearch = ({ onSearch }: { onSearch: (query: string) => void }) => {
  const [text, setText] = useState('');
  useEffect(() => {
    const timer = setTimeout(() => onSearch(text.trim()), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [text, onSearch]);
  return (
    <Field
      compact
      label={t('customers.search')}
      hideLabel
      placeholder={t('customers.search')}
      returnKeyType="search"
      autoCorrect={false}
      value={text}
      onChangeText={setText}
      trailing={
        text === '' ? undefined : (
          <IconButton name="x" label={t('schedule.search.clear')} onPress={() => setText('')} />
        )
      }
    />
  );
};
