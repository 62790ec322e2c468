import * as z from 'zod';
import { customerStageSchema } from './customers';

const count = z.int().min(0);

export const activityCountsSchema = z.object({
  created: count,
  followUp: count,
  cform: count,
  contacted: count,
});
export type ActivityCounts = z.infer<typeof activityCountsSchema>;

export const teamWeekSchema = z.object({
  /** The week's first day. */
  start: z.string(),
  counts: activityCountsSchema,
});
export type TeamWeek = z.infer<typeof teamWeekSchema>;

export const stageCountSchema = z.object({ stage: customerStageSchema, count });
export type StageCount = z.infer<typeof stageCountSchema>;

const member = z.object({
  id: z.string(),
  name: z.string(),
  /** The name of the member through whom this one joined. */
  via: z.string().nullable(),
});

export const teamMemberSummarySchema = member.extend({
  week: activityCountsSchema,
  lastActiveAt: z.string().nullable(),
});
export type TeamMemberSummary = z.infer<typeof teamMemberSummarySchema>;

const weeks = z.array(teamWeekSchema);
const stages = z.array(stageCountSchema);

export const teamOverviewSchema = z.object({ weeks, stages, members: z.array(teamMemberSummarySchema) });
export type TeamOverview = z.infer<typeof teamOverviewSchema>;

export const teamMemberCustomerSchema = z.object({
  id: z.string(),
  name: z.string(),
  region: z.string(),
  stage: customerStageSchema,
  lastContactAt: z.string().nullable(),
});
export type TeamMemberCustomer = z.infer<typeof teamMemberCustomerSchema>;

export const teamMemberDetailSchema = z.object({
  member,
  weeks,
  stages,
  customers: z.array(teamMemberCustomerSchema),
});
export type TeamMemberDetail = z.infer<typeof teamMemberDetailSchema>;
