import { openLink } from '@/platform/openLink';

/** Opens an address with the app that it belongs to; false when the phone has none. */
const opens = (url: string): Promise<boolean> =>
  openLink(url).then(
    () => true,
    () => false,
  );

export const openWechat = (): Promise<boolean> => opens('weixin://');

/** What can be dialled of a phone number as it was typed; empty without a digit. */
export function dialNumber(phone: string): string {
  const number = phone.replace(/[^\d+]/g, '');
  return /\d/.test(number) ? number : '';
}

export const openDialler = (number: string): Promise<boolean> => opens(`tel:${number}`);
