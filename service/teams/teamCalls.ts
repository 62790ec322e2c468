import { isKnownZone } from '@/core';
import {
  accountSchema,
  joinTeamSchema,
  leaderInviteSchema,
  teamMemberDetailSchema,
  teamOverviewSchema,
} from '@/data/schemas';
import { ownAccount } from '../accounts/account';
import { createInvite, findInvite, spendInvite } from '../accounts/invites';
import { type Call, defineCall, type UserContext } from '../calls/call';
import { ServiceError } from '../calls/serviceError';
import { listCustomers } from '../customers/listCustomers';
import { readTeam } from './team';
import { readLastActive, readStages, readWeeks, sumCounts } from './teamNumbers';
import { recentWeeks, type Week } from './weeks';

function weeksOf({ query, now }: UserContext): Week[] {
  const zone = query.get('tz');
  if (!isKnownZone(zone)) throw new ServiceError(400, 'INVALID_INPUT');
  return recentWeeks(now, zone);
}

const setLeader = ({ database, userId }: UserContext, leaderId: string | null): void =>
  database.run('UPDATE users SET leader_id = ? WHERE id = ?', leaderId, userId);

export const teamCalls: Call[] = [
  defineCall({
    method: 'POST',
    path: '/api/v1/team/invites',
    access: 'user',
    reply: leaderInviteSchema,
    answer: ({ database, userId, now }) => createInvite(database, userId, now),
  }),
  defineCall({
    method: 'POST',
    path: '/api/v1/team/join',
    access: 'user',
    reply: accountSchema,
    answer: (context) => {
      const { database, userId, now } = context;
      const { code, inviter } = findInvite(database, context.body(joinTeamSchema).code, now);
      // Such a code lets somebody sign up, but leads to no team.
      if (!inviter) throw new ServiceError(404, 'INVITE_NOT_FOUND');
      const account = ownAccount(context);
      const leader = account.team?.leader;
      // Sent again because the first reply was lost.
      if (leader?.id === inviter.id) return account;
      if (leader) throw new ServiceError(409, 'ALREADY_IN_TEAM');
      if (inviter.id === userId || readTeam(database, userId).some(({ id }) => id === inviter.id)) {
        throw new ServiceError(409, 'CANNOT_JOIN_OWN_TEAM');
      }
      spendInvite(database, code);
      setLeader(context, inviter.id);
      return ownAccount(context);
    },
  }),
  defineCall({
    method: 'POST',
    path: '/api/v1/team/leave',
    access: 'user',
    reply: accountSchema,
    answer: (context) => {
      setLeader(context, null);
      return ownAccount(context);
    },
  }),
  defineCall({
    method: 'GET',
    path: '/api/v1/team/overview',
    access: 'user',
    reply: teamOverviewSchema,
    answer: (context) => {
      const { database, userId } = context;
      const weeks = weeksOf(context);
      const team = readTeam(database, userId);
      const ids = team.map(({ id }) => id);
      const memberWeeks = readWeeks(database, ids, weeks);
      const lastActive = readLastActive(database, ids);
      const countsOf = (id: string, week: number) => memberWeeks.get(id)?.at(week)?.counts ?? sumCounts([]);
      return {
        weeks: weeks.map(({ start }, week) => ({
          start,
          counts: sumCounts(ids.map((id) => countsOf(id, week))),
        })),
        stages: readStages(database, ids),
        members: team.map((member) => ({
          ...member,
          week: countsOf(member.id, -1),
          lastActiveAt: lastActive.get(member.id) ?? null,
        })),
      };
    },
  }),
  defineCall({
    method: 'GET',
    path: '/api/v1/team/members/:id',
    access: 'user',
    reply: teamMemberDetailSchema,
    answer: (context) => {
      const { database, userId, now } = context;
      const weeks = weeksOf(context);
      const member = readTeam(database, userId).find(({ id }) => id === context.param('id'));
      if (!member) throw new ServiceError(404, 'MEMBER_NOT_FOUND');
      const { id } = member;
      return {
        member,
        weeks: readWeeks(database, [id], weeks).get(id) ?? [],
        stages: readStages(database, [id]),
        // A leader sees no more of a customer than this.
        customers: listCustomers({ database, userId: id, now }, null, '').map(
          ({ id, name, region, stage, lastContactAt }) => ({ id, name, region, stage, lastContactAt }),
        ),
      };
    },
  }),
];
