import { createContext, type ReactNode, useContext } from 'react';
import { Text as PlatformText, type TextProps as PlatformTextProps, StyleSheet } from 'react-native';
import { isRTL } from '@/i18n';
import { faceWeight } from '@/platform/faceWeight';
import { isFontLoaded } from '@/platform/fonts';
import { type TextRole, typeScale } from '@/theme';
import { useSizeClass } from '../theme-surface';
import { contentDirection, textStart } from './direction';
import { alignsItself, type TextTone, textClasses, textFace } from './textLook';

export interface TextProps extends PlatformTextProps {
  variant?: TextRole;
  tone?: TextTone;
  className?: string;
  /** What a user typed runs in its own direction; a text given here is examined in place of the children. */
  userContent?: boolean | string;
}

const NestedContext = createContext(false);

/** What there is to read of the children, or nothing. */
function readableText(children: ReactNode): string | undefined {
  if (typeof children === 'string' || typeof children === 'number') return String(children);
  if (!Array.isArray(children)) return undefined;
  const parts = children.filter((child) => typeof child === 'string' || typeof child === 'number');
  return parts.length > 0 ? parts.join('') : undefined;
}

export const Text = ({
  variant,
  tone,
  className = '',
  style,
  userContent = false,
  children,
  ...others
}: TextProps) => {
  const sizeClass = useSizeClass();
  const nested = useContext(NestedContext);
  const role = variant && typeScale[sizeClass][variant];
  const own = StyleSheet.flatten(style) ?? {};
  const face = textFace(className, own.fontWeight ?? role?.fontWeight);
  const hasFace = isFontLoaded(face);
  const read = userContent === true ? readableText(children) : userContent || undefined;
  const direction = contentDirection(read, own.textAlign);
  const startsAtEdge = isRTL && !nested && !direction && !own.textAlign && !alignsItself(className);
  return (
    <PlatformText
      {...others}
      className={textClasses(className, tone, role !== undefined)}
      style={[
        role,
        hasFace && { fontFamily: face },
        style,
        hasFace && !own.fontFamily && { fontWeight: faceWeight(face) },
        direction ?? (startsAtEdge && { textAlign: textStart }),
      ]}
    >
      <NestedContext value>{children}</NestedContext>
    </PlatformText>
  );
};

/** The heading of a section. */
export const SectionLabel = ({ children, className = '' }: { children: ReactNode; className?: string }) => (
  <Text variant="sectionLabel" tone="muted" role="heading" className={className}>
    {children}
  </Text>
);
