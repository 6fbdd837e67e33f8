import { randomInt } from "node:crypto";
import type { Database } from "../../database";
import type { Projects } from "../projects/projects";

export type Avatars = ReturnType<typeof createAvatars>;

/** A face that the desktop client has saved, and that can speak. */
export interface DesktopAvatar {
  /** Digits, at most 16 of them. */
  id: string;
  teamId: number;
  /** Where it was saved. */
  projectId: string;
  name: string;
  kind: "image" | "video";
  /** The file in the media store that it is made from. */
  key: string;
}

export const newAvatarId = () => String(randomInt(10 ** 11, 10 ** 12));

export function createAvatars(database: Database, projects: Projects) {
  database.define(`
    create table if not exists desktop_avatars (
      id text primary key, team_id integer not null references teams,
      project_id text not null references desktop_projects,
      name text not null, kind text not null, key text not null
    );
    create index if not exists avatars_of_team on desktop_avatars (team_id)`);

  const select = (condition: string, ...values: (string | number)[]) =>
    database.rows<DesktopAvatar>(
      `select id, team_id as teamId, project_id as projectId, name, kind, key
       from desktop_avatars where ${condition} order by rowid desc`,
      ...values,
    );

  /** The newest first. */
  const ofTeam = (teamId: number) => select("team_id = ?", teamId);

  return {
    add({ id, teamId, projectId, name, kind, key }: DesktopAvatar) {
      database.run(
        "insert into desktop_avatars values (?, ?, ?, ?, ?, ?)",
        id,
        teamId,
        projectId,
        name,
        kind,
        key,
      );
    },
    ofTeam,
    /** Those that a member may let speak, whatever they were saved for. */
    ofMember: (accountId: string, teamId: number) =>
      ofTeam(teamId).filter(({ projectId }) => {
        const project = projects.find(projectId);
        return project && projects.mayReach(accountId, project);
      }),
    find: (teamId: number, id: string): DesktopAvatar | undefined =>
      select("team_id = ? and id = ?", teamId, id)[0],
  };
}
