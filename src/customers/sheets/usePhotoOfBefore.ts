import { useEffect, useEffectEvent } from 'react';
import { setCustomerPhoto } from '@/customerBook';
import { t } from '@/i18n';
import { photoOfBefore } from '@/platform/portraitPicker';
import { useToast } from '@/ui';
import { portraitOf } from './customerPicture';
import { interruptedCustomer } from './photoInProgress';

/** Whether there was a photo to save. */
async function savePhotoOfBefore(): Promise<boolean> {
  const customerId = await interruptedCustomer();
  const photo = customerId && (await photoOfBefore());
  if (!photo) return false;
  await setCustomerPhoto(customerId, await portraitOf(photo));
  return true;
}

/** Saves the customer's photo that was taken while Android had ended the app for its camera. */
export function usePhotoOfBefore(): void {
  const { show } = useToast();
  const tell = useEffectEvent(show);
  useEffect(() => {
    savePhotoOfBefore().then(
      (isSaved) => isSaved && tell(t('common.toast.saved')),
      () => tell(t('customers.photo.failed')),
    );
  }, []);
}
