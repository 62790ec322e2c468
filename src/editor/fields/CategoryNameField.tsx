import { TightField, type TightFieldProps } from '../TightField';

/** The most that the cloud takes. */
const LENGTH = 160;

export const CategoryNameField = (props: TightFieldProps) => (
  <TightField {...props} autoCapitalize="words" maxLength={LENGTH} />
);
