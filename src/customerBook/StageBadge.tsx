import type { CustomerStage } from '@/data/schemas';
import { Badge } from '@/ui';
import { stageLabel } from './stageLabel';

export const StageBadge = ({ stage }: { stage: CustomerStage }) => <Badge label={stageLabel(stage)} />;
