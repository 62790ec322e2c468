import type { MessageValues } from '@/core/texts/translator';
import type { referenceCatalog, TextKey } from './referenceCatalog';

type Before<Mark extends string, Text extends string> = Text extends `${infer Start}${Mark}${string}`
  ? Start
  : Text;

/** What follows the opening braces: arguments, and the texts of cases. */
type Braced<Message extends string> = Message extends `${string}{${infer Rest}`
  ? Before<',', Before<'}', Before<'{', Rest>>> | Braced<Rest>
  : never;

/** Arguments begin with a small letter; Chinese has none. */
type ArgumentIn<Word extends string> = Word extends `${infer First}${string}`
  ? First extends Uppercase<First>
    ? never
    : Word
  : never;

type Values<Name extends string> = [Name] extends [never]
  ? [values?: undefined]
  : [values: Readonly<Record<Name, MessageValues[string]>>];

/** What a text is called with: its arguments and no others. Of a key that only the running app knows, nobody can tell. */
export type TextValues<Key extends TextKey> = [TextKey] extends [Key]
  ? [values?: MessageValues]
  : Values<ArgumentIn<Braced<(typeof referenceCatalog)[Key]>>>;
