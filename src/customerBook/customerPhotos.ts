import { apiRequest } from './apiRequest';
import { changeCustomers, customerPath } from './customerClient';

/** A photo's data URL by customer and the time at which it was set; null without a photo. */
const photos = new Map<string, Promise<string | null>>();

/** Far more than a screen shows; each takes some tens of kilobytes. */
const MOST_PHOTOS = 300;

export const photoKey = (id: string, photoAt: string): string => `${id}:${photoAt}`;

function keep(key: string, photo: Promise<string | null>): Promise<string | null> {
  const [oldest] = photos.keys();
  if (oldest !== undefined && photos.size >= MOST_PHOTOS) photos.delete(oldest);
  photos.set(key, photo);
  return photo;
}

const photoOf = (reply: unknown): string | null => {
  const photo: unknown = Reflect.get(Object(reply), 'photo');
  return typeof photo === 'string' ? photo : null;
};

/** A customer's photo, asked for once; null without one, and when it could not be had this time. */
export function customerPhoto(id: string, photoAt: string): Promise<string | null> {
  const key = photoKey(id, photoAt);
  return (
    photos.get(key) ??
    keep(
      key,
      apiRequest('GET', `${customerPath(id)}/photo`).then(
        ({ value }) => photoOf(value),
        () => {
          photos.delete(key);
          return null;
        },
      ),
    )
  );
}

/** Sets the photo, a JPEG as a data URL; results in the time by which it is known from then on. */
export async function setCustomerPhoto(id: string, photo: string): Promise<string> {
  const reply = await changeCustomers('POST', `${customerPath(id)}/photo`, { body: { photo } });
  const photoAt = String(Reflect.get(Object(reply), 'photoAt'));
  void keep(photoKey(id, photoAt), Promise.resolve(photo));
  return photoAt;
}

export async function removeCustomerPhoto(id: string): Promise<void> {
  await changeCustomers('DELETE', `${customerPath(id)}/photo`);
}
