import type { ScheduleItem } from '@/core';

export type FollowUpKind = 'contact' | 'task';

/** A reminder about a customer asks for a contact; any other is a task. */
export const followUpKind = ({ customerId }: Pick<ScheduleItem, 'customerId'>): FollowUpKind =>
  customerId ? 'contact' : 'task';
