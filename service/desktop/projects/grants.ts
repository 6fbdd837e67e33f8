import { randomUUID } from "node:crypto";
import type { Database } from "../../database";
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

const columns = `id, epoch, source_team_id as sourceTeamId, target_team_id as targetTeamId,
  project_id as projectId, is_live as isLive`;

export function createGrants(database: Database) {
  database.define(`
    create table if not exists desktop_grants (
      id text primary key, epoch integer not null, source_team_id integer not null references teams,
      target_team_id integer not null references teams,
      project_id text not null references desktop_projects, is_live integer not null,
      unique (project_id, target_team_id)
    )`);

  const select = (condition: string, ...values: (string | number)[]) =>
    database.rows<Grant>(
      `select ${columns} from desktop_grants where ${condition} order by rowid desc`,
      ...values,
    );

  return {
    select,
    find: (id: string): Grant | undefined => select("id = ?", id)[0],
    isLive: (projectId: string, targetTeamId: number) =>
      select("project_id = ? and target_team_id = ? and is_live = 1", projectId, targetTeamId)
        .length > 0,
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
    end: (id: string) =>
      void database.run("update desktop_grants set is_live = 0 where id = ?", id),
  };
}
