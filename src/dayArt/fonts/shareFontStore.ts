import * as platform from '@/platform/runtimeFonts';
import { serviceHost } from '@/platform/serviceHost';
import { createShareFontLoader } from './shareFontLoader';

export const SHARE_FONT_BASE_URL = `${serviceHost.replace(/\/$/, '')}/fonts/share/`;

export const { ensureShareFont, loadedShareFonts } = createShareFontLoader(platform, SHARE_FONT_BASE_URL);
