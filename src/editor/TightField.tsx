import { View } from 'react-native';
import { Field, type FieldProps } from '@/ui';

/** A field without room below it, for columns that space their parts themselves. */
export const TightField = (props: Omit<FieldProps, 'inline'>) => (
  <View style={{ flexDirection: 'row' }}>
    <Field inline {...props} />
  </View>
);
