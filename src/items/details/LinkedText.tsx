import { openLink } from '@/platform/openLink';
import { Text, type TextProps } from '@/ui';
import { linkParts } from '@/wording';

interface LinkedTextProps extends Omit<TextProps, 'children' | 'userContent'> {
  text: string;
  userContent?: boolean;
}

/** A text whose web links can be tapped. */
export const LinkedText = ({ text, userContent = false, ...others }: LinkedTextProps) => {
  let at = 0;
  return (
    <Text {...others} userContent={userContent && text}>
      {linkParts(text).map(({ text: part, url }) => {
        const key = at;
        at += part.length;
        if (url === undefined) return part;
        return (
          <Text
            key={key}
            variant={others.variant}
            tone={others.tone}
            role="link"
            style={{ textDecorationLine: 'underline' }}
            onPress={() => {
              // A phone without a browser has nowhere to go.
              openLink(url).catch(() => undefined);
            }}
          >
            {part}
          </Text>
        );
      })}
    </Text>
  );
};
