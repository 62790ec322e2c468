import { View } from 'react-native';
import { ReplyText } from '../blocks/text/ReplyText';

/** What the assistant says; read out when it changes. */
export const SpokenText = ({ text }: { text: string }) => (
  <View aria-live="polite">
    <ReplyText text={text} />
  </View>
);
