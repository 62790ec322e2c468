import { coreCatalog } from '@/core/texts/coreCatalog';
import type { MessageCatalog } from '@/core/texts/translator';
import { accountTexts } from './catalog/account';
import { aiTexts } from './catalog/ai';
import { alarmTexts } from './catalog/alarm';
import { appUpdateTexts } from './catalog/appUpdate';
import { askTexts } from './catalog/ask';
import { assistantTexts } from './catalog/assistant';
import { categoryTexts } from './catalog/category';
import { commonTexts } from './catalog/common';
import { customerLinkTexts } from './catalog/customerLink';
import { customersTexts } from './catalog/customers';
import { dataTexts } from './catalog/data';
import { daysTexts } from './catalog/days';
import { deletionTexts } from './catalog/deletion';
import { editorTexts } from './catalog/editor';
import { followUpTexts } from './catalog/followUp';
import { homeTexts } from './catalog/home';
import { manageTexts } from './catalog/manage';
import { meTexts } from './catalog/me';
import { notificationTexts } from './catalog/notification';
import { phoneAuthTexts } from './catalog/phoneAuth';
import { reminderTexts } from './catalog/reminder';
import { reminderCheckTexts } from './catalog/reminderCheck';
import { reminderSheetTexts } from './catalog/reminderSheet';
import { repeatTexts } from './catalog/repeat';
import { sampleTexts } from './catalog/sample';
import { scheduleTexts } from './catalog/schedule';
import { settingsTexts } from './catalog/settings';
import { syncTexts } from './catalog/sync';
import { tabsTexts } from './catalog/tabs';
import { teamTexts } from './catalog/team';
import { timezoneTexts } from './catalog/timezone';
import { uiTexts } from './catalog/ui';
import { unreadTexts } from './catalog/unread';
import { zolviTexts } from './catalog/zolvi';

/** Every text of the app: one flat map, since some keys are also the beginning of longer ones. */
export const referenceCatalog = {
  ...accountTexts,
  ...aiTexts,
  ...alarmTexts,
  ...appUpdateTexts,
  ...askTexts,
  ...assistantTexts,
  ...categoryTexts,
  ...commonTexts,
  ...coreCatalog,
  ...customerLinkTexts,
  ...customersTexts,
  ...dataTexts,
  ...daysTexts,
  ...deletionTexts,
  ...editorTexts,
  ...followUpTexts,
  ...homeTexts,
  ...manageTexts,
  ...meTexts,
  ...notificationTexts,
  ...phoneAuthTexts,
  ...reminderTexts,
  ...reminderCheckTexts,
  ...reminderSheetTexts,
  ...repeatTexts,
  ...sampleTexts,
  ...scheduleTexts,
  ...settingsTexts,
  ...syncTexts,
  ...tabsTexts,
  ...teamTexts,
  ...timezoneTexts,
  ...uiTexts,
  ...unreadTexts,
  ...zolviTexts,
} satisfies MessageCatalog;

/** The key of a text that the app has. */
export type TextKey = keyof typeof referenceCatalog;

/** For keys made of what comes from outside, such as a service's codes. */
export const isTextKey = (key: string): key is TextKey => Object.hasOwn(referenceCatalog, key);
