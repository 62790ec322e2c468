import type { CustomerStage } from '@/data/schemas';
import { t } from '@/i18n';

export const stageLabel = (stage: CustomerStage): string => t(`customers.stage.${stage}`);
