import { type ReactNode, useState } from 'react';
import { t } from '@/i18n';
import { Sheet } from '@/ui';
import { useCloudSync } from '../../provider/useCloudSync';
import { AccountDataChoiceContent } from './AccountDataChoiceContent';
import { accountChoiceLocked } from './accountChoice';

/** The question what becomes of the device's data, over any screen. */
export const AccountDataChoiceSheet = ({ onClose }: { onClose: () => void }) => {
  const { engine, status } = useCloudSync();
  const [busy, setBusy] = useState(false);
  const [footer, setFooter] = useState<ReactNode>(null);
  return (
    <Sheet
      visible
      card
      title={t('sync.choice.title')}
      footer={footer}
      dismissDisabled={accountChoiceLocked(busy, status)}
      onClose={() => {
        if (!accountChoiceLocked(busy, engine.snapshot().status)) onClose();
      }}
    >
      <AccountDataChoiceContent
        onComplete={onClose}
        onLater={onClose}
        onBusyChange={setBusy}
        onFooterChange={setFooter}
      />
    </Sheet>
  );
};
