import { randomUUID } from "node:crypto";
import type { Database, Fields } from "../../database";
import type { Project } from "./projects";

export type Grants = ReturnType<typeof createGrants>;

/** One team may read a project of another one. */
export interface Grant {
  id: string;
  /** Moves when the project is shared with the team anew after it had ended. */
  epoch: number;
  sourceTeamId: number;
  targetTeamId: number;
  projectId: string;
  isLive: number;
}

export function createGrants(database: Database) {
  database.define(`
    create table if not exists desktop_grants (
      id text primary key, epoch integer not null, source_team_id integer not null references teams,
      target_team_id integer not null references teams,
      project_id text not null references desktop_projects, is_live integer not null,
      unique (project_id, target_team_id)
    )`);

  const select = (fields: Fields) => database.newest<Grant>("desktop_grants", fields);

  return {
    select,
    find: (id: string): Grant | undefined => select({ id })[0],
    isLive: (projectId: string, targetTeamId: number) =>
      select({ projectId, targetTeamId, isLive: 1 }).length > 0,
    /** Lets a team read a project, from now on or still. */
    give: ({ id, teamId }: Project, targetTeamId: number) =>
      void database.run(
        `insert into desktop_grants values (?, 1, ?, ?, ?, 1)
         on conflict do update set epoch = epoch + 1 - is_live, is_live = 1`,
        randomUUID(),
        teamId,
        targetTeamId,
        id,
      ),
    /** When either side last ended that a team may read a project; 0 if neither ever did. */
    endedAt: (projectId: string, targetTeamId: number): number =>
      database.row<{ time: number | null }>(
        `select max(created_at) as time
         from desktop_controls join desktop_grants on id = wish ->> '$.grantId'
         where outcome = 'revoked' and project_id = ? and target_team_id = ?`,
        projectId,
        targetTeamId,
      )?.time ?? 0,
    end: (id: string) => void database.update("desktop_grants", { id }, { isLive: 0 }),
  };
}
