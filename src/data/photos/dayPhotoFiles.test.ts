import { readdirSync, truncateSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { describe, expect, it } from 'vitest';
import { MAX_SYNC_PHOTO_BYTES } from '@/data/schemas';
import { t } from '@/i18n';
import * as files from '@/platform/files.node';
import * as identity from '@/platform/identity.node';
import { createDayPhotoFiles } from './dayPhotoFiles';
import { isOwnedDayPhoto } from './dayPhotoPaths';
import { LocalPhotoUnavailableError } from './photoUnavailable';

const photos = createDayPhotoFiles({ ...files, ...identity });
const folder = `${files.documentsFolder()}days-backgrounds`;

const picked = async (content = '照片'): Promise<string> => {
  const uri = `${files.documentsFolder()}picked-${identity.randomUUID()}.jpg`;
  return files.writeBase64(uri, Buffer.from(content).toString('base64'));
};

const download = async (content: string) => {
  const bytes = new TextEncoder().encode(content);
  const descriptor = {
    mediaId: identity.randomUUID(),
    bytes: bytes.length,
    sha256: await identity.sha256(bytes),
  };
  return { base64: Buffer.from(bytes).toString('base64'), descriptor };
};

it.each([
  [`${folder}/17-a_b.jpg`, true],
  [`${folder}/17.JPG`, false],
  [`${folder}/17.jpeg`, false],
  [`${folder}/17.a.jpg`, false],
  [`${folder}/sub/17.jpg`, false],
  ['file:///cache/17.jpg', false],
])('tells whether %s is a photo of the app', (uri, owned) => {
  expect([isOwnedDayPhoto(uri, folder), isOwnedDayPhoto(uri, `${folder}//`)]).toEqual([owned, owned]);
});

describe('day photos', () => {
  it('are copies, and only they are ever discarded', async () => {
    const original = await picked();
    const kept = await photos.keepDayPhoto(original);
    expect(isOwnedDayPhoto(kept, folder)).toBe(true);
    for (const uri of [original, kept, kept]) await photos.discardDayPhoto(uri);
    expect([files.fileExists(original), files.fileExists(kept)]).toEqual([true, false]);
  });

  it('that an ended run left behind go, but for those in use and those of this run', async () => {
    const [used, stray] = [
      await photos.keepDayPhoto(await picked()),
      await photos.keepDayPhoto(await picked()),
    ];
    const downloaded = await files.writeBase64(`${folder}/${identity.randomUUID()}.jpg`, 'AAAA');
    const nextRun = createDayPhotoFiles({ ...files, ...identity });
    const own = await nextRun.keepDayPhoto(await picked());
    await nextRun.discardStrayCopies([used.replace(folder, 'file:///earlier')]);
    expect([used, stray, downloaded, own].map(files.fileExists)).toEqual([true, false, true, true]);
  });

  it('are found again after a new install', async () => {
    const kept = await photos.keepDayPhoto(await picked('重装'));
    const name = kept.slice(kept.lastIndexOf('/'));
    const container =
      '/var/mobile/Containers/Data/Application/0123ABCD-0123-4567-89ab-0123456789AB/Documents';
    const earlier = `file://${container}/days-backgrounds${name}`;
    expect(photos.resolveDayPhotoUri(earlier)).toBe(kept);
    expect((await photos.readSyncPhoto(earlier)).base64).toBe(Buffer.from('重装').toString('base64'));
    expect(photos.resolveDayPhotoUri(earlier.replace('0123ABCD', 'nowhere'))).not.toBe(kept);
  });

  it('are read for upload up to the size that sync accepts', async () => {
    const photo = await picked();
    truncateSync(fileURLToPath(photo), MAX_SYNC_PHOTO_BYTES);
    expect((await photos.readSyncPhoto(photo)).bytes).toBe(MAX_SYNC_PHOTO_BYTES);
    truncateSync(fileURLToPath(photo), MAX_SYNC_PHOTO_BYTES + 1);
    await expect(photos.readSyncPhoto(photo)).rejects.toThrow(
      t('sync.error.photoTooLarge', { megabytes: 10 }),
    );
    await expect(photos.readSyncPhoto(`${folder}/gone.jpg`)).rejects.toThrow(LocalPhotoUnavailableError);
  });
});

describe('saveSyncPhoto', () => {
  it('replaces a photo only by a verified one', async () => {
    files.createFolder(folder);
    const keptBefore = readdirSync(fileURLToPath(folder));
    const { base64, descriptor } = await download('新照片');
    const broken = { ...descriptor, sha256: '0'.repeat(64) };
    const target = `${folder}/${descriptor.mediaId}.jpg`;
    await files.writeBase64(target, 'AAAA');

    await expect(photos.saveSyncPhoto(base64, broken)).rejects.toThrow(t('sync.error.photoUnverified'));
    expect(await files.readBase64(target)).toBe('AAAA');
    expect(await photos.saveSyncPhoto(base64, descriptor)).toBe(target);
    expect(await photos.saveSyncPhoto(base64, descriptor)).toBe(target);
    expect(await files.readBase64(target)).toBe(base64);
    const others = readdirSync(fileURLToPath(folder)).filter((name) => !keptBefore.includes(name));
    expect(others).toEqual([`${descriptor.mediaId}.jpg`]);
  });
});
