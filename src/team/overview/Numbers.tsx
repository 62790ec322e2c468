import type { StageCount, TeamWeek } from '@/data/schemas';
import { t } from '@/i18n';
import { Section } from '@/ui';
import { StageBars } from './StageBars';
import { WeeklyBars } from './WeeklyBars';
import { WeekNumbers } from './WeekNumbers';

interface NumbersProps {
  /** Oldest first; the last is the current one. */
  weeks: readonly TeamWeek[];
  stages: readonly StageCount[];
  stagesTitle: string;
}

/** What was done by a member or by all, and how far their customers are. */
export const Numbers = ({ weeks, stages, stagesTitle }: NumbersProps) => {
  const thisWeek = weeks.at(-1);
  return (
    <>
      {thisWeek && (
        <>
          <Section title={t('team.week')}>
            <WeekNumbers counts={thisWeek.counts} />
          </Section>
          <Section title={t('team.trend')}>
            <WeeklyBars weeks={weeks} />
          </Section>
        </>
      )}
      <Section title={stagesTitle}>
        <StageBars stages={stages} />
      </Section>
    </>
  );
};
