import type { ReactNode } from 'react';
import { t } from '@/i18n';
import { DeletionEmphasis, DeletionNameList, DeletionParagraph } from './DeletionContent';
import type { DayDeletionLink, LinkedDay, ScheduleDeletionImpact } from './deletionImpact';
import { aroundEmphasis, EMPHASISED } from './emphasis';

/** A sentence with one part of it emphasised. */
const Sentence = ({ text, emphasised }: { text: string; emphasised: ReactNode }) => {
  const [before, after] = aroundEmphasis(text);
  return (
    <DeletionParagraph>
      {before}
      <DeletionEmphasis>{emphasised}</DeletionEmphasis>
      {after}
    </DeletionParagraph>
  );
};

const Reminders = ({ items, scope }: NonNullable<ScheduleDeletionImpact['reminders']>) => {
  const [first, ...others] = items;
  const count = items.length;
  return (
    <>
      {others.length === 0 ? (
        <Sentence
          text={t('deletion.linkedReminder.one', { scope, title: EMPHASISED })}
          emphasised={first?.title}
        />
      ) : (
        <>
          <Sentence
            text={t('deletion.linkedReminder.many', { scope, count, reminders: EMPHASISED })}
            emphasised={t('deletion.linkedReminder.count', { count })}
          />
          <DeletionNameList items={items} />
        </>
      )}
      {scope !== 'series' && (
        <DeletionParagraph>{t('deletion.linkedReminder.othersKept', { scope })}</DeletionParagraph>
      )}
    </>
  );
};

const Days = ({ days, kept }: { days: readonly LinkedDay[]; kept: boolean }) => {
  const [first, ...others] = days;
  if (!first) return null;
  if (others.length === 0) {
    const key = kept ? 'deletion.linkedDay.oneLinkKept' : 'deletion.linkedDay.oneLinkLost';
    return <Sentence text={t(key, { title: EMPHASISED })} emphasised={first.title} />;
  }
  const key = kept ? 'deletion.linkedDay.manyLinksKept' : 'deletion.linkedDay.manyLinksLost';
  const count = days.length;
  return (
    <>
      <Sentence
        text={t(key, { count, days: EMPHASISED })}
        emphasised={t('deletion.linkedDay.count', { count })}
      />
      <DeletionNameList items={days} />
    </>
  );
};

/** What goes together with a deleted schedule item, and what stays without its link. */
export const ScheduleDeletionConsequences = ({ impact }: { impact: ScheduleDeletionImpact }) => (
  <>
    {impact.reminders && <Reminders {...impact.reminders} />}
    <Days days={impact.linkedDays.filter(({ linkKept }) => !linkKept)} kept={false} />
    <Days days={impact.linkedDays.filter(({ linkKept }) => linkKept)} kept />
  </>
);

/** What becomes of the schedule item that a deleted count day is linked to. */
export const DayDeletionConsequence = ({ link }: { link: DayDeletionLink }) => {
  if (!link) return null;
  if (link.status === 'unavailable') {
    return <DeletionParagraph>{t('deletion.dayLink.unavailable')}</DeletionParagraph>;
  }
  const { itemType, title } = link;
  return (
    <Sentence text={t('deletion.dayLink.available', { itemType, title: EMPHASISED })} emphasised={title} />
  );
};
