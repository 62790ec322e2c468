import { hasManropeLetters, type ShareFontId, shareFontName, shareFonts } from '@/dayArt';
import { t } from '@/i18n';

/** What a style is called for a title: by the face that the title gets. */
export function styleName(id: ShareFontId, title: string): string {
  const label = shareFonts.find((font) => font.id === id)?.label ?? '';
  if (id === 'default') return hasManropeLetters(title) ? label : t('days.share.style.system');
  return shareFontName(id, title) ?? label;
}
