import type { ServiceDatabase } from '../database/database';

export interface Member {
  id: string;
  name: string;
  /** The leader between the member and whoever looks; none for a member of one's own. */
  via: string | null;
}

/** Everybody below a user: the members who joined them, those who joined these, and so on. */
export const readTeam = (database: ServiceDatabase, userId: string): Member[] =>
  database
    .all(
      `WITH RECURSIVE team (id, name, via) AS (
         SELECT id, name, NULL FROM users WHERE leader_id = ?
         UNION
         SELECT users.id, users.name, team.name FROM users JOIN team ON users.leader_id = team.id
       )
       SELECT id, name, via FROM team`,
      userId,
    )
    .map(({ id, name, via }) => ({
      id: String(id),
      name: String(name),
      via: via === null ? null : String(via),
    }));
