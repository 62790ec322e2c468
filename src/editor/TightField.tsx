import { View } from 'react-native';
import { Field, type FieldProps } from '@/ui';

export type TightFieldProps = Omit<FieldProps, 'inline'>;

/** A field without room below it, for columns that space their parts themselves. */
export const TightField = (props: TightFieldProps) => (
  <View style={{ flexDirection: 'row' }}>
    <Field inline {...props} />
  </View>
);
